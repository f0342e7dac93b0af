#pragma once
#include <QObject>
#include <QtQml/qqmlregistration.h>

// Above a collection's episodes: the way to more of them.
class OfflineStoreMoreCell : public QObject
{
    Q_OBJECT
    QML_ELEMENT
public:
    using QObject::QObject;
signals:
    void tapped();
};
