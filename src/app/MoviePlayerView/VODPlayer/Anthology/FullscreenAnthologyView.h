#pragma once
#include "MoviePlayerView/VODPlayer/Anthology/AnthologyBaseCell.h"
#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"

class FullscreenAnthologyCell : public AnthologyBaseCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using AnthologyBaseCell::AnthologyBaseCell;
protected:
    void tellNextVideo() const override {}              // that is up to the page's own list
};

// The list that the playing video was chosen from, over the full-screen picture.
class FullscreenAnthologyView : public SlideChoiceView, public AnthologyDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(FullscreenAnthologyCell, row)
public:
    explicit FullscreenAnthologyView(QObject *parent = nullptr);
    void setVideoInfo(const QVariantMap &info) { m_videoInfo = info; }          // of AnthologyDelegate's `selectAnthology`
    void clickedAt(std::function<void(qint64 videoId)> block) { m_clickBlock = std::move(block); }
    void loadData();
    void selectAnthology(qint64 videoId, const QString &title, bool isManual, int playPvid, int displayType) override;
    qint64 getCurrentVideoID() const override { return integer(m_videoInfo["videoId"]); }
    void nullAnthologyList(const QString &url) override;
private:
    QVariantMap m_videoInfo;
    std::function<void(qint64)> m_clickBlock;
};
