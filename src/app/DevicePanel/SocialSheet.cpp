#include "DevicePanel/SocialSheet.h"
#include "UIHelpper/Alerts/ActionSheet.h"
#include <QPointer>

static QString destinationOf(const SocialRequest &request)
{
    const bool isTimeline = request.message.destination == SocialMessage::Timeline;
    switch (request.kit->platform) {
    case SocialKit::QQ: return isTimeline ? "发送到QQ空间" : "发送给QQ好友";
    case SocialKit::WeChat: return isTimeline ? "发送到朋友圈" : "发送给微信好友";
    case SocialKit::Weibo: break;
    }
    return "发送到微博";
}

void showSocialSheet(const std::shared_ptr<SocialRequest> &request)
{
    const QStringList choices = request->kind == SocialRequest::Authorize ? QStringList{"同意授权", "拒绝"}
        : request->kind == SocialRequest::Send ? QStringList{destinationOf(*request), "发送失败"}
                                               : QStringList{"安装" + request->kit->name()};
    auto *sheet = new ActionSheet(choices, "取消", [request, cancel = choices.size()](int index) {
        request->answer(index == cancel ? SocialAnswer::Cancelled : index == 0 ? SocialAnswer::Done : SocialAnswer::Failed);
    });
    sheet->title = "模拟 " + request->kit->name();
    if (request->kind == SocialRequest::Send) {
        const SocialMessage &message = request->message;
        QStringList lines{message.text, message.title, message.description, message.url};
        lines.removeAll(QString());
        sheet->details = lines;
        if (!message.thumbnail.isEmpty())
            sheet->picture = "data:image/jpeg;base64," + QString::fromLatin1(message.thumbnail.toBase64());
    }
    request->answered = [sheet = QPointer(sheet)] {
        if (sheet)
            sheet->dismissAnimation();
    };
    sheet->showAnimation();
}
