#include "MoviePlayerView/LivingPlayer/Cameras/CameraButton.h"
#include "platform/Url.h"

CameraButton::CameraButton(const std::shared_ptr<const VideoActivityInfo> &info, const LiveCameras &cameras)
{
    if (info) {
        picture = text(info->img);
        page = text(info->url);
    }
    if (!page.isEmpty() || cameras.size() >= 2)
        title = info && !text(info->title).isEmpty() ? text(info->title) : QStringLiteral("机位");
}

QString applyCamaraId(const QString &url, qint64 camaraId)
{
    QUrl address = urlFromText(url);
    QStringList items = address.query(QUrl::FullyEncoded).split(u'&', Qt::SkipEmptyParts);
    items.removeIf([](const QString &item) { return item.section(u'=', 0, 0) == u"camaraId"; });
    address.setQuery((items << QStringLiteral("camaraId=%1").arg(camaraId)).join(u'&'));
    return address.toString(QUrl::FullyEncoded);
}
