#pragma once
#include "MoviePlayerView/Widgets/ADPlay/KXCornerADView.h"
#include "MoviePlayerView/Widgets/ControlView/FullScreenControlView.h"

class FullscreenAnthologyView;
class FullscreenDLNAChoiceView;
class SlideChoiceView;

// The controls of a film in full screen: with a lock and the episodes.
class LargeControlView : public FullScreenControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LargeControlView, bool, isLocked)
    SHOWS(LargeControlView, bool, isAnthologyButtonHidden, true)
    OWNS(KXCornerADView, cornerADView)
public:
    explicit LargeControlView(QObject *parent = nullptr);

    Q_INVOKABLE void lockButton();
    void setisLock() override;
    FullscreenDLNAChoiceView *showDLNAChoiceView();

    // What the sheets need to know of the video, and who opens an episode chosen in one.
    void setVideoInfo(const QVariantMap &info, std::function<void(qint64 videoId)> clickedAt);
    void updateVideoInfo(qint64 videoId) { videoInfo["videoId"] = QString::number(videoId); }
    QVariantMap videoInfo;
    std::function<void(qint64 videoId)> clickBlock;

    void showCornerAD(const std::shared_ptr<DVFloatVideoAd> &ad, const QString &videoId);
    void dismissCornerADUnlessOf(const QString &videoId);

    void showInteractiveWebview() override;
    void setControlViewHide(bool hide, int style) override;
    void clickControlButton(int tag) override;
protected:
    void checkTimeEventsAt(int seconds) override;
private:
    void chooseEpisode();
    FullscreenAnthologyView *const m_anthologyView;
    QString m_cornerADVideoId;
};
