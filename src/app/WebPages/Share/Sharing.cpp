/*
 * Carries a share from the tap to the platform's answer. share() fetches the picture, send()
 * builds the message and picks one of three kits, and the tap is then reported and kept as a
 * record in UserDefaults. When the kit answers that it is done, confirmation() reads that record
 * back, reports it a second time and clears it. There is one slot for the record, so a new tap
 * replaces what an unanswered one has left.
 */
#include "WebPages/Share/Sharing.h"
#include "MainView/MainViewController.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Pictures/ImageDownloader.h"
#include "platform/NotificationCenter.h"
#include "platform/SocialKit.h"
#include "platform/UserDefaults.h"
#include <QBuffer>
#include <QPointer>

namespace Sharing {

static const QString storedRecordKey = QStringLiteral("ShareMessage");
// In bytes; a JPEG of exactly this size still passes.
static constexpr qsizetype largestThumbnail = 32768;

static QByteArray jpeg(const QImage &image, int quality)
{
    QBuffer data;
    image.save(&data, "JPG", quality);
    return data.data();
}

// Searches by halving, on the assumption that size grows with quality. If 62 is the highest
// quality that fits, the trials are 50, 75, 62, 68, 65 and 63, and 62 is taken.
QByteArray thumbnail(const QImage &image)
{
    const QByteArray best = jpeg(image, 100);
    if (best.size() <= largestThumbnail)
        return best;
    // The trials compress the JPEG of quality 100 once more, not the picture itself.
    const QImage decoded = QImage::fromData(best);
    int fits = 0, tooLarge = 100;                       // the lowest quality is taken whatever its size
    while (tooLarge - fits > 1) {
        const int quality = (fits + tooLarge) / 2;
        (jpeg(decoded, quality).size() <= largestThumbnail ? fits : tooLarge) = quality;
    }
    return jpeg(decoded, fits);
}

// A code that isn't listed, such as 0, gives an empty text, and sendToQQ then shows no alert.
QString sendResultText(int code)
{
    static const QHash<int, QString> texts{
        {-1, "发送失败"}, {1, "未安装手Q"}, {2, "API接口不支持"}, {3, "发送参数错误"}, {4, "发送参数错误"}, {5, "发送参数错误"},
        {6, "App未注册"}, {10000, "空间分享不支持纯文本分享，请使用图文分享"}, {10001, "空间分享不支持纯图片分享，请使用图文分享"}};
    return texts.value(code);
}

// The record.

static QVariantMap shareRecord(const QString &videoId, const QString &url, const QString &type, const QString &action)
{
    return {{"videoid", videoId}, {"url", url}, {"type", type}, {"action", action}};
}

static void store(const QVariant &record)
{
    UserDefaults::set(storedRecordKey, record);
    UserDefaults::synchronize();
}

static void report(const QVariantMap &record) { NotificationCenter::post(QStringLiteral("ShareSuccessNotification"), record); }

// The list must follow the order of Target: QQ, which is 3, gives "5", and QZone, which is 4,
// gives "4".
static QString typeCode(Target target) { return QStringList{"1", "2", "3", "5", "4"}[target]; }

QVariantMap getShareDataWithType(const Item &item, const QString &type, const QString &action)
{
    const QVariantMap record = shareRecord(item.videoId, item.url, type, action);
    store(record);
    return record;
}

// The platform says that the message is out: the stored record is reported once more, and used up.
static SocialKit::Reply confirmation(Target target)
{
    return [target](const SocialAnswer &answer) {
        if (answer.outcome != SocialAnswer::Done)
            return;
        // Read before the next line empties the slot. An answer other than Done has returned above
        // and leaves the record in place.
        const QVariantMap tapped = UserDefaults::value(storedRecordKey).toMap();
        store({});
        const QString type = target == Weibo ? typeCode(Weibo) : tapped["type"].toString();
        report(shareRecord(tapped["videoid"].toString(), tapped["url"].toString(), type, QStringLiteral("2")));
    };
}

// The messages.

static void showAlert(Panel panel, const QString &text, const QString &webSheetButton = QStringLiteral("确定"))
{
    // Keeps alerts from piling up: the pointer outlives the call and turns null by itself once the
    // alert is deleted.
    static QPointer<AlertView> previous;
    if (previous)
        previous->dismiss();
    // The button's text that the caller passes counts for the web sheet only; the other panels get
    // a fixed one.
    previous = panel == WebSheet ? new AlertView({}, text, webSheetButton) : new AlertView(text, {}, QStringLiteral("确认"));
    previous->show();
}

static void sendToWeChat(SocialMessage message, Target target, Panel panel)
{
    SocialKit &kit = SocialKit::of(SocialKit::WeChat);
    const bool isRegistered = kit.registerApp(SocialKit::setting(QStringLiteral("WeChatShareAppId")));
    if (!kit.isInstalled)
        return showAlert(panel, "未安装微信客户端");
    if (!isRegistered)
        return showAlert(panel, target == WeChatTimeline || panel == WebSheet ? "微信分享注册失败" : "微信分享失败");
    message.destination = target == WeChatTimeline ? SocialMessage::Timeline : SocialMessage::Chat;
    kit.send(message, confirmation(target));
}

static void sendToWeibo(SocialMessage message, Panel panel)
{
    SocialKit &kit = SocialKit::of(SocialKit::Weibo);
    if (!kit.isInstalled && panel != WebSheet)          // there the kit offers to install it
        return showAlert(panel, "未安装微博客户端");
    message.text = QStringLiteral("%1 (分享自 @岚朵TV)").arg(message.title);
    message.opensInstallPage = true;
    kit.send(message, confirmation(Weibo));
}

static void sendToQQ(SocialMessage message, Target target, Panel panel)
{
    SocialKit &kit = SocialKit::of(SocialKit::QQ);
    if (!kit.isInstalled)
        return showAlert(panel, "未安装QQ客户端");
    kit.registerApp(SocialKit::setting(QStringLiteral("QQAppId")));
    message.destination = target == QZone ? SocialMessage::Timeline : SocialMessage::Chat;
    message.title = QStringLiteral("「%1」").arg(message.title);
    // send() fills in the description for the strip only, so the other panels get the address
    // here, and QZone gets it from the strip as well.
    if (target == QZone || panel != Strip)
        message.description = message.url;
    if (const QString refusal = sendResultText(kit.send(message, confirmation(target))); !refusal.isEmpty())
        showAlert(panel, refusal, QStringLiteral("取消"));
}

static void send(const Item &item, const QImage &image, Target target, Panel panel)
{
    SocialMessage message;
    message.title = item.title;
    message.description = panel == Strip ? item.content : QString();
    message.url = item.url;
    message.thumbnail = thumbnail(image);
    if (target == Weibo)
        sendToWeibo(message, panel);
    else if (target == QQ || target == QZone)
        sendToQQ(message, target, panel);
    else
        sendToWeChat(message, target, panel);
}

void share(const Item &item, Target target, Panel panel, std::function<void()> done)
{
    MainViewController *const root = MainViewController::singleton();
    const QPointer<BaseViewController> player = panel == Fullscreen ? nullptr : root->playerPage();
    if (player)
        player->showWithLabel(QStringLiteral("正在分享"));
    // The lambda holds its own copy of the item, so the panel may go meanwhile. The front page is
    // noted at the tap; if it is deleted or no longer in front when the picture arrives, nothing
    // is sent.
    ImageDownloader::download(item.imageUrl, [=, page = QPointer(root->frontPage())](const QImage &image, const Error &error) {
        const bool hasLeft = !page || page != root->frontPage();
        if (!error && !image.isNull() && !hasLeft) {
            send(item, image, target, panel);
            // send() returns no result, so a tap that ended in an alert is reported, too.
            report(getShareDataWithType(item, typeCode(target), QStringLiteral("1")));
        }
        // Outside the condition, or the label would stay up after a failed download.
        if (player)
            player->hideHUD();
        if (done)
            done();
    });
}

}
