#include "MoviePlayerView/Widgets/Panels/InteractiveOverlay.h"
#include "BaseKit/Addresses.h"
#include "MoviePlayerView/Widgets/PlayerFrames.h"
#include "ServiceApi/ApplicationConfig.h"
#include "ServiceApi/ModuleConfig.h"
#include "platform/InteractiveVideo.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"

bool InteractiveOverlay::isSwitchedOn() { return flag(ApplicationConfig::singleton().moduleConfig()->adConfig->videoPPStatus); }

void InteractiveOverlay::start(const QString &videoID, bool isLive, KXVideoPlayer *player)
{
    m_player = player;
    m_isLive = isLive;
    m_video = new InteractiveVideo("$" + videoID + "$velmotv", 1, isLive, this);
    m_video->isBubbleEnabled = m_video->isWindmillEnabled = false;
    m_video->isTagEnabled = true;
    connect(m_video, &InteractiveVideo::changed, this, &InteractiveOverlay::showMarks);
    const QVariant sender = QVariant::fromValue<QObject *>(m_video);
    NotificationCenter::observe(this, overlayLoadErrorNotification, [](const Notification &failure) {
        Log::console("vperror:" + text(failure.userInfo["TagState"]));
    }, sender);
    NotificationCenter::observe(this, overlayLinkOpenNotification, [this](const Notification &opened) {
        const QUrl link = webAddress(text(opened.userInfo["LinkUrl"]));
        Log::console("linkURL:" + withoutTicket(link.toString()));
        if (!link.isEmpty())
            emit linkOpened(link.toString(QUrl::FullyEncoded));
    }, sender);
    m_video->startLoading();
    freshVideoPlusPlusPlayTime();
}

void InteractiveOverlay::stop()
{
    DelayedCalls::cancel(this);
    NotificationCenter::remove(this);
}

void InteractiveOverlay::freshVideoPlusPlusPlayTime()
{
    if (!m_player || !m_player->videoView())
        return;
    const QRectF videoRect = m_player->videoView()->playerLayerView->videoRect;
    if (std::exchange(m_lastVideoRect, videoRect) != videoRect) {
        Log::console("更新rect");
        m_video->updateFrame(fullScreenPlayerFrame(), videoRect, true);
    }
    if (!m_isLive)
        m_video->updateCurrentPlaybackTime(qint64(m_player->currentPlayTime() * 1000));
    DelayedCalls::after(0.8, this, "refresh", [this] { freshVideoPlusPlusPlayTime(); });
}

void InteractiveOverlay::showMarks()
{
    for (int index = 0; const InteractiveVideo::Mark &mark : m_video->marks()) {
        if (index == tags.rowCount()) {
            auto *tag = new OverlayTag(this);
            tag->title = mark.title;
            tag->point = m_video->pointOf(mark);
            connect(tag, &OverlayTag::clicked, this, [this, mark] { m_video->open(mark); });
            tags.append(tag);
        }
        auto *tag = static_cast<OverlayTag *>(tags.views()[index++]);
        tag->point = m_video->pointOf(mark);
        tag->isShown = m_video->isShown(mark);
    }
}

#include "moc_InteractiveOverlay.cpp"
