#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// A line of text that slides in at the lower edge of the picture.
class BottomTipsView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(BottomTipsView, QString, text)
    SHOWS(BottomTipsView, bool, canBeClosed)
    SHOWS(BottomTipsView, bool, isHidden)               // while the controls are in its place
    SHOWS(BottomTipsView, bool, isLeaving)
public:
    using QObject::QObject;
    int tag = 0;
    std::function<void()> close;
    Q_INVOKABLE void clickClose() { if (close) close(); }
};
