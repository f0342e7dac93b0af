#include "LaunchScreen/LaunchTargets.h"
#include "BrowsingPages/RecommendViewController.h"
#include "BrowsingPages/TemplateJump.h"
#include "MainView/AppStoreUtil.h"
#include "MainView/MainViewController.h"
#include "platform/OtherApps.h"
#include "platform/Url.h"

static void jumpSwitchChannel(qint64 channelId)
{
    BaseViewController *top = MainViewController::singleton()->contentController()->topViewController();
    if (auto *home = qobject_cast<RecommendViewController *>(top))
        home->showChannel(channelId);
}

static void jumpToOtherApp(const QString &application, const QString &store)
{
    if (!application.isEmpty())
        OtherApps::open(urlFromText(application));
    else if (!store.isEmpty())
        AppStoreUtil::shareInstance().openInAppAppStoreWithUrl(store, MainViewController::singleton());
}

void openLaunchTarget(const QString &jumpType, const QVariantList &jumpValue)
{
    const QString type = jumpType.toLower();
    if (type == QLatin1String("channel"))
        return jumpValue.isEmpty() ? void() : jumpSwitchChannel(integer(jumpValue.first()));
    if (type == QLatin1String("otherapp"))
        return jumpToOtherApp(text(jumpValue.value(0)), text(jumpValue.value(1)));

    // The others lead where a card does that has the values in these fields.
    static const QHash<QString, QStringList> fieldsByType{
        {"videoplayer", {"videoId"}}, {"subjectpage", {"libId", "name", "subjectId"}},
        {"videolibrary", {"libId", "splitItem"}}, {"webview", {"webUrl"}}, {"browser", {"webUrl"}}};
    TemplateJump jump(nullptr);
    const QStringList fields = fieldsByType.value(type);
    if (fields.isEmpty())
        return jump.jumpToUpdatePage();
    if (jumpValue.size() < fields.size())
        return;
    const auto card = std::make_shared<TemplateData>();
    card->jumpType = type;
    for (qsizetype at = 0; at < fields.size(); ++at)
        card->setValue(fields[at], jumpValue[at]);
    jump.appliesAnthologyPolicy = false;
    jump.vvSource = {{"VS7", "16"}};
    jump.pvSource = {{"PS7", "15"}};
    jump.jumpHandle(card);
}
