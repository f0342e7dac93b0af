#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// A blurred picture behind the cards. The next is made in the rear one of two places, and fades in once it is there.
class TrumpBackgroundView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TrumpBackgroundView, QString, backgroundImg)
    SHOWS(TrumpBackgroundView, QString, foregroundImg)
    SHOWS(TrumpBackgroundView, bool, isExchanged)       // `backgroundImg` lies in front
    SHOWS(TrumpBackgroundView, QString, imgUrlString)   // the last that was asked for
public:
    using QObject::QObject;
    void changeBackgroundImgWithURLString(const QString &url)
    {
        if (url != front() && isExchanged)
            foregroundImg = url;
        else if (url != front())
            backgroundImg = url;
        imgUrlString = url;
    }
    Q_INVOKABLE void pictureIsBlurred(const QString &url)
    {
        if (url == imgUrlString && url != front())
            isExchanged = !isExchanged;
    }
    QString front() const { return isExchanged ? backgroundImg.value() : foregroundImg.value(); }
};
