#pragma once
#include "UIHelpper/Views/ViewList.h"
#include <QtQml/qqmlregistration.h>

// What a SlideChoiceView slides in over.
class SheetHost : public QObject
{
    Q_OBJECT
    QML_ANONYMOUS
    Q_PROPERTY(QAbstractItemModel *sheets READ sheetList CONSTANT)
public:
    using QObject::QObject;
    ViewList sheets{this};

private:
    QAbstractItemModel *sheetList() { return &sheets; }
};
