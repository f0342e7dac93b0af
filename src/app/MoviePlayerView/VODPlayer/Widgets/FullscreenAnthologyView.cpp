#include "MoviePlayerView/VODPlayer/Widgets/FullscreenAnthologyView.h"

FullscreenAnthologyView::FullscreenAnthologyView(QObject *parent) : SlideChoiceView(parent) { row->anthologyDelegate = this; }

// A list of type 1 stays that of the first video it was opened with.
void FullscreenAnthologyView::setVideoInfo(const QVariantMap &info)
{
    m_videoInfo = info;
    const auto category = record<VideoListCategory>(info["category"]);
    if (!category)
        return;
    const qint64 dataType = integer(category->dataType);
    if (dataType == 0 || (dataType == 1 && m_dataVideoId == 0))
        m_dataVideoId = integer(info["videoId"]);
}

void FullscreenAnthologyView::loadData()
{
    const auto category = record<VideoListCategory>(m_videoInfo["category"]);
    const qint64 videoId = integer(m_videoInfo["videoId"]);
    if (!category || videoId == m_selectedVideoId)
        return;
    m_selectedVideoId = videoId;
    row->dataType = int(integer(category->dataType));
    if (const QString title = text(category->title); title != m_title) {
        row->cleanMemory();
        m_title = title;
    }
    row->freshData(category, m_dataVideoId, integer(m_videoInfo["collectionId"]), -1, row->dataType, integer(m_videoInfo["pageCount"]));
    if (row->dataType != 0)
        row->selectedVideoId(videoId, false);
}

void FullscreenAnthologyView::selectAnthology(qint64 videoId, const QString &, bool isManual, int, int)
{
    if (!isManual || videoId == m_selectedVideoId)
        return;
    removeFromSuperview();
    if (m_clickBlock)
        m_clickBlock(videoId);
}

#include "moc_FullscreenAnthologyView.cpp"
