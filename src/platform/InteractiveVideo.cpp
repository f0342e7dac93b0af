#include "platform/InteractiveVideo.h"
#include "platform/NotificationCenter.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QPointer>

static QString overlayAppKey;
static QUrl overlayService;

void InteractiveVideo::setAppKey(const QString &key, const QUrl &service)
{
    overlayAppKey = key;
    overlayService = service;
}

InteractiveVideo::InteractiveVideo(const QString &identifier, int videoType, bool isLive, QObject *parent)
    : QObject(parent),
      m_question{{"id", identifier}, {"type", QString::number(videoType)}, {"live", isLive ? "1" : "0"}, {"appKey", overlayAppKey}},
      m_isLive(isLive)
{
}

void InteractiveVideo::startLoading()
{
    if (overlayService.isEmpty())
        return fail(QStringLiteral("no application key"));
    const auto request = std::make_shared<HttpOperation>(HttpManager().request("GET", overlayService, m_question, HttpManager::Form));
    request->request.maximumBody = 256 * 1024;
    request->success = [self = QPointer(this)](const auto &, const QByteArray &body) {
        if (self)
            self->loaded(body);
    };
    request->failure = [self = QPointer(this)](const auto &, const Error &error) {
        if (self)
            self->fail(error.description);
    };
    m_queue.add(request);
}

void InteractiveVideo::fail(const QString &why)
{
    NotificationCenter::post(overlayLoadErrorNotification, QVariant::fromValue<QObject *>(this), {{"TagState", why}});
}

void InteractiveVideo::loaded(const QByteArray &body)
{
    constexpr int mostMarks = 100;
    const QJsonValue given = QJsonDocument::fromJson(body)[u"marks"];
    if (!given.isArray())
        return fail(QStringLiteral("no list of marks"));
    const QHash<QString, bool> isEnabled{{"tag", isTagEnabled}, {"bubble", isBubbleEnabled}, {"windmill", isWindmillEnabled}};
    m_marks.clear();
    for (const QJsonValue mark : given.toArray()) {
        const auto fraction = [&](QStringView key) { return std::clamp(mark[key].toDouble(), 0., 1.); };
        if (isEnabled.value(mark[u"kind"].toString()) && m_marks.size() < mostMarks)
            m_marks << Mark{mark[u"title"].toString(), mark[u"link"].toString(), {fraction(u"x"), fraction(u"y")},
                            mark[u"from"].toInteger(), mark[u"to"].toInteger()};
    }
    emit changed();
    NotificationCenter::post(overlayLoadCompleteNotification, QVariant::fromValue<QObject *>(this));
}

void InteractiveVideo::updateFrame(const QRectF &frame, const QRectF &videoRect, bool isFullScreen)
{
    m_picture = isFullScreen ? videoRect & frame : QRectF();
    emit changed();
}

void InteractiveVideo::updateCurrentPlaybackTime(qint64 milliseconds)
{
    m_time = milliseconds;
    emit changed();
}

bool InteractiveVideo::isShown(const Mark &mark) const
{
    return !m_picture.isEmpty() && (m_isLive || (m_time >= mark.from && (mark.to <= 0 || m_time < mark.to)));
}

QPointF InteractiveVideo::pointOf(const Mark &mark) const
{
    return m_picture.topLeft() + QPointF(mark.place.x() * m_picture.width(), mark.place.y() * m_picture.height());
}

void InteractiveVideo::open(const Mark &mark)
{
    NotificationCenter::post(overlayLinkOpenNotification, QVariant::fromValue<QObject *>(this), {{"LinkUrl", mark.link}});
}

#include "moc_InteractiveVideo.cpp"
