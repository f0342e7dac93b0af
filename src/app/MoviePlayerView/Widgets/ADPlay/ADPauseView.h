#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// The picture over a paused film.
class ADPauseView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ADPauseView, QString, adImage)
public:
    enum Code { Closed = 0, SmallTapped = 1, LargeTapped = 2 };
    using QObject::QObject;
    bool isLarge = false;                               // in full screen
    std::function<void(int code)> adBlcok;

    Q_INVOKABLE void clickButton() { tell(isLarge ? LargeTapped : SmallTapped); }
    Q_INVOKABLE void clickRetButton() { tell(Closed); }
private:
    void tell(int code)
    {
        if (const auto callback = adBlcok)              // it may put this view away
            callback(code);
    }
};
