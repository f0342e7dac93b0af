#pragma once
#include <QImage>
#include <QVariantMap>
#include <functional>

// What the share panels do when a target is tapped, and what follows when its platform answers.
namespace Sharing {

enum Target { WeChatTimeline = 0, WeChatFriend = 1, Weibo = 2, QQ = 3, QZone = 4, targetCount };
enum Panel { Strip, Fullscreen, WebSheet };             // they differ in descriptions and alerts

struct Item
{
    QString content, title, imageUrl, url, videoId;
};

// Fetches the picture, sends the message and reports the tap, also a refused one. Without the picture nothing happens,
// nor when the viewer has left the page meanwhile.
// `done` runs at the end in any case; the share doesn't need its panel meanwhile.
void share(const Item &item, Target target, Panel panel, std::function<void()> done = {});

QByteArray thumbnail(const QImage &image);              // JPEG of the best quality that the platforms take
QString sendResultText(int code);                       // of QQ; empty where there is nothing to say
// The record of a share, which is also kept for the platform's answer.
QVariantMap getShareDataWithType(const Item &item, const QString &type, const QString &action);

}
