#pragma once
#include "ServiceApi/Videos.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

class VideoAuthenResultButton : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(VideoAuthenResultButton, QString, title)
public:
    explicit VideoAuthenResultButton(const AuthFailedButtonData &data = {}, QObject *parent = nullptr);
    int tag = 0;
    QString buttonDesc;
};

// Covers the video when the service refuses to play it: why, and what the viewer can do about it.
class VideoAuthResultView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(VideoAuthResultView, QString, authResultLabel)            // styled text, like the next one
    SHOWS(VideoAuthResultView, QString, additionalInfoLabel)        // empty: none
    SHOWS(VideoAuthResultView, VideoAuthenResultButton *, authButtonLeft)
    SHOWS(VideoAuthResultView, VideoAuthenResultButton *, authButtonRight)
    SHOWS(VideoAuthResultView, VideoAuthenResultButton *, authButtonBottom)     // its title is styled text, too
public:
    using Button = std::shared_ptr<const AuthFailedButtonData>;
    explicit VideoAuthResultView(int errorCode = 0, const QString &errorMsg = {}, const QString &additionalInfo = {},
                                 const QList<std::shared_ptr<AuthFailedButtonData>> &middleButton = {},
                                 const Button &bottomButton = {});
    std::function<void(const VideoAuthenResultButton &)> buttonAction;
    Q_INVOKABLE void click(VideoAuthenResultButton *button) { if (buttonAction) buttonAction(*button); }

    static QString parsingAuthResultMessage(const QString &message);            // what stands between asterisks is gold
    static QString getAttributeString(const QString &bottomTitle);              // up to an "&" it is gold
};
