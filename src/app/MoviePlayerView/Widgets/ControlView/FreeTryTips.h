#pragma once
#include "ServiceApi/Videos.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// While a film plays as a free trial: says so for 5 s, and leads to what is to be bought for as long as it plays.
class FreeTryTips : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(FreeTryTips, QString, descLabel, QStringLiteral("正在试看,观看完整版请"))
    SHOWS(FreeTryTips, QString, buttonTitle, QStringLiteral("开通会员"))
    SHOWS(FreeTryTips, bool, isShrunk)
    SHOWS(FreeTryTips, bool, isHidden, true)
public:
    using QObject::QObject;
    void setTipsContent(const std::shared_ptr<const AuthFailedButtonData> &data);      // null changes nothing
    void startReading();                                // the film is on display: once for each content
    std::shared_ptr<const AuthFailedButtonData> buttonData;
    int buttonTag = 10001;
    std::function<void()> action;
    Q_INVOKABLE void click() { if (action) action(); }
private:
    bool m_isRead = true;
};
