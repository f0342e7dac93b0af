#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

class UserInfoData;

// Who is signed in, and the line about their membership.
class UserTopView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(UserTopView, QString, avatar)                 // addresses of pictures that have arrived; none: the default, no badge
    SHOWS(UserTopView, QString, vip)
    SHOWS(UserTopView, QString, nickname)
    SHOWS(UserTopView, QString, tips)
    SHOWS(UserTopView, QString, tipBtn)                 // the name of its picture; none: hidden
public:
    using QObject::QObject;
    enum TipsMode { TextMode = 0, TextBtnMode = 1, BtnMode = 2 };
    void setTopTips(const QString &text, const QString &imageName, int tipsMode);
    void showDefault();
    void showUser(const UserInfoData &user);
signals:
    void wholeBtnClicked();
    void tipBtnClicked();
private:
    void fetch(const QString &url);
    QString m_wantedAvatar, m_wantedVip, m_userId;
};
