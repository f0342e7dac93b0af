#include "DevicePanel/DevicePanel.h"
#include "platform/LocalNotifications.h"
#include "platform/NotificationCenter.h"
#include "platform/PaymentQueue.h"
#include "platform/PushPermission.h"
#include "platform/SocialKit.h"
#include "platform/Surroundings.h"
#include <QJsonDocument>
#include <QJsonObject>
#include <QUrl>

namespace {
struct NetworkChoice
{
    QString title;
    std::optional<Surroundings::Network> network;
    QString radioTechnology;
};
const QList<NetworkChoice> &networkChoices()
{
    static const QList<NetworkChoice> choices{
        {"本机网络", std::nullopt, {}},
        {"Wi-Fi", Surroundings::WiFi, {}},
        {"4G", Surroundings::Cellular, "CTRadioAccessTechnologyLTE"},
        {"3G", Surroundings::Cellular, "CTRadioAccessTechnologyWCDMA"},
        {"2G", Surroundings::Cellular, "CTRadioAccessTechnologyEdge"},
        {"无网络", Surroundings::NoNetwork, {}},
    };
    return choices;
}

struct CarrierChoice
{
    QString title, networkCode;
};
const QList<CarrierChoice> &carrierChoices()
{
    static const QList<CarrierChoice> choices{
        {"无 SIM 卡", {}}, {"运营商 460-00", "00"}, {"运营商 460-01", "01"}, {"运营商 460-03", "03"}};
    return choices;
}

template<class Choice>
QStringList titles(const QList<Choice> &choices)
{
    QStringList titles;
    for (const Choice &choice : choices)
        titles << choice.title;
    return titles;
}
}

DevicePanel::DevicePanel(QObject *parent) : QObject(parent)
{
    connect(&LocalNotifications::shared(), &LocalNotifications::presented, this, [this](const LocalNotifications::Notice &told) {
        notice = QStringLiteral("通知（%1）：%2").arg(QString::number(told.badgeNumber), told.alertBody);
    });
    Surroundings &phone = Surroundings::phone();
    const auto readState = [&] { isAway = phone.state() == Surroundings::Background; };
    const auto readVolume = [&] { volume = phone.volume(); };
    readState();
    readVolume();
    readInstalledApps();
    connect(&phone, &Surroundings::stateChanged, this, readState);
    connect(&phone, &Surroundings::volumeChanged, this, readVolume);
}

QStringList DevicePanel::networks() const { return titles(networkChoices()); }

QStringList DevicePanel::carriers() const { return titles(carrierChoices()); }

void DevicePanel::turn(int quarters)
{
    // Clockwise from upright. Turned clockwise, the phone's top points right: "landscape right".
    static const QList<Surroundings::Orientation> round{
        Surroundings::Portrait, Surroundings::LandscapeRight, Surroundings::PortraitUpsideDown, Surroundings::LandscapeLeft};
    Surroundings &phone = Surroundings::phone();
    phone.setOrientation(round[(round.indexOf(phone.orientation()) + quarters + 4) % 4]);
}

void DevicePanel::networkChosen(int index)
{
    const NetworkChoice choice = networkChoices().value(index);
    Surroundings::phone().setRadioTechnology(choice.radioTechnology);
    Surroundings::phone().setNetwork(choice.network);
    networkIndex = index;
}

void DevicePanel::carrierChosen(int index)
{
    const CarrierChoice choice = carrierChoices().value(index);
    if (choice.networkCode.isEmpty())
        Surroundings::phone().setCarrier(std::nullopt);
    else
        Surroundings::phone().setCarrier(Surroundings::Carrier{choice.title, "460", "cn", choice.networkCode});
    carrierIndex = index;
}

void DevicePanel::homeClicked() { Surroundings::phone().setState(Surroundings::Background); }

void DevicePanel::lockClicked() { Surroundings::phone().setState(Surroundings::Background); }

void DevicePanel::returnClicked() { Surroundings::phone().setState(Surroundings::Active); }

void DevicePanel::memoryWarningClicked() { Surroundings::phone().warnMemory(); }

void DevicePanel::volumeMoved(double value) { Surroundings::phone().setVolume(value); }

void DevicePanel::screenKeyboardToggled(bool isOn) { Surroundings::phone().setKeyboardHeight(isOn ? 216 : 0); }

void DevicePanel::paymentsForbiddenToggled(bool isOn) { PaymentQueue::defaultQueue().canMakePayments = !isOn; }

void DevicePanel::notificationsToggled(bool isAllowed)
{
    PushPermission::isAllowed = isAllowed;
    NotificationCenter::post(PushPermission::changedNotification);
}

void DevicePanel::appToggled(int platform, bool isInstalled)
{
    SocialKit::of(SocialKit::Platform(platform)).isInstalled = isInstalled;
    readInstalledApps();
}

void DevicePanel::readInstalledApps()
{
    installedApps = {SocialKit::of(SocialKit::QQ).isInstalled, SocialKit::of(SocialKit::WeChat).isInstalled,
                     SocialKit::of(SocialKit::Weibo).isInstalled};
}

void DevicePanel::linkEntered(const QString &link)
{
    const bool isLink = !QUrl(link, QUrl::StrictMode).scheme().isEmpty();
    message = isLink ? QString() : "这不是一个链接";
    if (isLink)
        Surroundings::phone().openLink(link);
}

void DevicePanel::pushEntered(const QString &payload)
{
    QJsonParseError error;
    const QJsonDocument document = QJsonDocument::fromJson(payload.toUtf8(), &error);
    message = document.isObject() ? QString() : "推送内容不是 JSON 对象：" + error.errorString();
    if (document.isObject())
        Surroundings::phone().push(document.object().toVariantMap());
}
