#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// Two tips on what is new, over the dimmed screen. A touch sends them away.
class GuideView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(GuideView, bool, isFading)
public:
    using QObject::QObject;
    void showOver(QObject *view);                       // which owns it from now on
    Q_INVOKABLE void touchesEnded();                    // 1 s; then it counts as seen, and is deleted
};
