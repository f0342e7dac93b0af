#include "MoviePlayerView/VODPlayer/Anthology/AnthologyBaseCell.h"
#include "MoviePlayerView/VODPlayer/Anthology/Chooser/AllAnthologyView.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

static constexpr int fewEpisodes = 6;                   // all in view, so no way to all of them

qint64 AnthologyBaseCell::idAt(int row) const
{
    const auto episode = videoList->episodes().value(row);
    return episode ? integer(episode->videoId) : 0;
}

// Loading

void AnthologyBaseCell::freshData(const Category &category, qint64 videoId, qint64 collectionId, int row, int selectType, qint64 pageCount)
{
    tag = row;
    m_playingPage = std::max<qint64>(1, pageCount);
    if (collectionId == m_collectionId) {
        if (videoId == m_videoId)
            return;
        // What plays may have been chosen elsewhere and lie on a page that isn't here.
        const bool isElsewhere = dataType == 0 && selectType != 1 && (selectedIndex >= 0 || isLoading || m_isOvertaken)
                                 && videoList->indexOf(videoId) < 0;
        if (!isMissing && !isElsewhere && (selectType == 1 || dataType != 1)) {
            if (selectedIndex >= 0)
                selectedVideoId(videoId, false);
            m_videoId = videoId;
            return;
        }
    }
    const bool isCurrent = selectedIndex >= 0;
    cleanMemory();
    m_isCurrent = isCurrent;
    videoListCategory = category;
    m_videoId = videoId;
    m_collectionId = collectionId;
    title = text(category->title);
    isMoreHidden = dataType != 0;
    if (dataType == 0) {
        const auto refresh = [this](CustomPullToRefreshView::Position position) {
            auto *view = new CustomPullToRefreshView(position, this, this);
            view->setupTip({}, CustomPullToRefreshView::Loading);
            view->setupTip({}, CustomPullToRefreshView::Finished);
            return view;
        };
        rightRefresh = refresh(CustomPullToRefreshView::Right);
        if (m_playingPage > 1)
            leftRefresh = refresh(CustomPullToRefreshView::Left);
    }
    load();
}

void AnthologyBaseCell::cleanMemory()
{
    m_pages.clear();
    videoList->show({});
    disSelect();
    isLoading = m_isPageMissing = false;
    replaceView<decltype(leftRefresh), CustomPullToRefreshView>(leftRefresh, nullptr);
    replaceView<decltype(rightRefresh), CustomPullToRefreshView>(rightRefresh, nullptr);
    m_collectionId = -1;
}

void AnthologyBaseCell::load()
{
    m_url = text(videoListCategory->url);
    m_parameters = {{"osType", "ios"}};
    if (dataType == 2) {
        m_url += "/mobile/v1/cms";
        m_parameters["collectionid"] = QString::number(m_collectionId);
    } else {
        m_parameters["videoId"] = QString::number(m_videoId);
    }
    if (dataType == 0)
        m_parameters["pageCount"] = QString::number(m_playingPage);
    isLoading = true;
    m_pages.start([this] { return VideoListOperation::getVideosListByParams(m_url, m_parameters); }, m_playingPage);
}

void AnthologyBaseCell::tellNull()
{
    if (anthologyDelegate && videoListCategory)
        anthologyDelegate->nullAnthologyList(text(videoListCategory->url));
}

void AnthologyBaseCell::firstPageAnswered(const JsonHttpOperation &request, const NoAnswer *failure)
{
    LogDebug("", "AnthologyBaseCell operation key = " + request.key);
    isLoading = false;
    const bool wasMissing = std::exchange(isMissing, failure && !failure->isRefused());
    if (isMissing)
        return tellNull();
    if (failure || m_pages.list()->count() == 0) {
        m_collectionId = -1;                            // to be tried again with the next video
        return tellNull();
    }
    if (wasMissing && anthologyDelegate)
        anthologyDelegate->anthologyListCame();
    videoList->show(m_pages.episodes());
    if (videoList->rowCount() <= fewEpisodes && !m_pages.hasMore(EpisodePages::Before))
        isMoreHidden = true;
    selectedIndex = playingRow();
    m_isOvertaken = selectedIndex < 0 && videoList->indexOf(m_videoId) >= 0;
    if (selectedIndex < 0)
        emit scrollToStart();
    else
        emit scrollToItem(selectedIndex);
    selectedVideoIndex(selectedIndex, false);
    if (selectedIndex < 0 && m_isCurrent)
        tellNextVideo();
    if (list())
        postGetRecommend();
}

// The viewer may have gone on to another video while the list was on its way.
qint64 AnthologyBaseCell::playingVideoId() const
{
    return anthologyDelegate ? anthologyDelegate->getCurrentVideoID() : m_videoId;
}

void AnthologyBaseCell::markPlaying()
{
    const int row = playingRow();
    if (row >= 0 && row == selectedIndex)
        return;
    selectedIndex = row;
    m_isOvertaken = row < 0;
    if (m_isOvertaken)                                  // on a page that isn't here: what follows comes with its info
        NotificationCenter::post("Notification_HasNextVideo", QVariantMap{{"hasNext", false}});
    announceNextVideo();
}

void AnthologyBaseCell::didStartLoading(CustomPullToRefreshView *view)
{
    m_pages.load(view == leftRefresh ? EpisodePages::Before : EpisodePages::Behind);
}

void AnthologyBaseCell::furtherPageAnswered(EpisodePages::Side side, int newEpisodes, const NoAnswer *failure)
{
    const bool isBefore = side == EpisodePages::Before;
    if (CustomPullToRefreshView *const refresh = isBefore ? leftRefresh.value() : rightRefresh.value())
        refresh->didLoadComplete();
    if (!m_pages.hasMore(EpisodePages::Before))
        replaceView<decltype(leftRefresh), CustomPullToRefreshView>(leftRefresh, nullptr);
    if (!m_pages.hasMore(EpisodePages::Behind))
        replaceView<decltype(rightRefresh), CustomPullToRefreshView>(rightRefresh, nullptr);
    if (!isBefore)
        m_isPageMissing = failure && !failure->isRefused();     // the last episode here may be waiting for it
    if (failure || (!isBefore && newEpisodes == 0))
        return;
    pageMerged();
    if (isBefore)
        emit showAtLeftEdge(newEpisodes);
}

// The mark stays where it is. Only a page that brings the playing video to a list without a mark chooses anew.
void AnthologyBaseCell::pageMerged()
{
    const qint64 marked = idAt(selectedIndex);
    videoList->show(m_pages.episodes());
    selectedIndex = marked ? videoList->indexOf(marked) : playingRow();
    marked ? announceNextVideo() : selectedVideoIndex(selectedIndex, false);
}

// What plays

void AnthologyBaseCell::setSources(int way)
{
    const QString source = QStringLiteral("%1-%2").arg(way).arg(integer(videoListCategory->playPvid));
    SourceStatisticsConn::sharedInstance().setVVSourceWithDic({{"VS5", source}});
    SourceStatisticsConn::sharedInstance().setPVSourceWithDic({{"PS5", source}});
}

void AnthologyBaseCell::didSelectItem(int row)
{
    if (row == selectedIndex || row < 0 || row >= videoList->rowCount())
        return;
    setSources(1);
    selectedIndex = row;
    selectedVideoIndex(row, true);
}

// The page reloads within this call: the old play is stored with the old values, the new ones follow.
void AnthologyBaseCell::selectedVideoIndex(int index, bool isManual)
{
    if (selectedIndex < 0)
        return;
    m_videoId = idAt(selectedIndex);
    if (anthologyDelegate) {
        m_previousVideoId = anthologyDelegate->getCurrentVideoID();
        anthologyDelegate->selectAnthology(m_videoId, title, isManual, int(integer(videoListCategory->playPvid)),
                                           int(integer(videoListCategory->displayType)));
    }
    if (selectedIndex < 0)                              // a list further up keeps the mark
        return;
    postRecommendDataWithIndex(index);
    announceNextVideo();
}

bool AnthologyBaseCell::asksForMissingPage()
{
    if (m_isPageMissing)
        announceNextVideo();
    return m_isPageMissing || (isLoading && dataType == 0);
}

void AnthologyBaseCell::announceNextVideo()
{
    if (selectedIndex < 0)
        return;
    tellNextVideo();
    if (!hasNextUrl() && rightRefresh) {
        m_isPageMissing = m_pages.hasMore(EpisodePages::Behind);
        m_pages.load(EpisodePages::Behind);             // in time for the end of the last one
    }
}

void AnthologyBaseCell::tellNextVideo() const
{
    QVariantMap next{{"hasNext", hasNextUrl()}, {"selectIndex", selectedIndex.value()}};
    if (const auto playing = videoList->episodes().value(selectedIndex)) {
        OrvoPlayerUtils::shareInstance().isFormal = integer(videoListCategory->playPvid) == 0;
        next["videoIndex"] = playing->videoIndex;
    }
    if (hasNextUrl()) {
        const auto episode = videoList->episodes().at(selectedIndex + 1);
        next["next"] = objectOf(episode);
        next["nextVideoId"] = episode->videoId;
    }
    NotificationCenter::post("Notification_HasNextVideo", next);
}

void AnthologyBaseCell::selectedVideoId(qint64 videoId, bool isManual)
{
    if (!videoListCategory)
        return;
    selectedIndex = videoList->indexOf(videoId);
    m_videoId = videoId;
    if (selectedIndex >= 0)
        emit scrollToItem(selectedIndex);
    else if (isManual && dataType == 0)
        m_collectionId = -1;                            // on a page that isn't here: the page's next video info loads it
    if (anthologyDelegate)
        anthologyDelegate->selectAnthology(videoId, title, isManual, int(integer(videoListCategory->playPvid)),
                                           int(integer(videoListCategory->displayType)));
    announceNextVideo();
}

// What plays may be in the list without its mark, which another list has.
bool AnthologyBaseCell::getNextUrl()
{
    const int next = (selectedIndex >= 0 ? selectedIndex.value() : videoList->indexOf(m_videoId)) + 1;
    if (next >= videoList->rowCount())
        return false;
    selectedIndex = next;
    emit scrollToItem(next);
    selectedVideoIndex(next, false);
    setSources(2);
    return true;
}

void AnthologyBaseCell::moreButton()
{
    if (!videoListCategory)
        return;
    QVariantMap parameters = m_parameters;
    const qint64 page = selectedIndex >= 0 ? m_playingPage : 1;
    parameters["pageCount"] = QString::number(page);
    const EpisodeChoice choice{.videoId = playingVideoId(), .url = m_url, .parameters = parameters, .currentPage = page, .title = title};
    AllAnthologyView::open(choice, [self = QPointer(this)](const EpisodeList::Episode &episode) {
        if (!self || !episode)
            return;
        self->setSources(1);
        self->selectedVideoId(integer(episode->videoId), true);
    });
}

// Reports of recommendations, which have a version

QVariantMap AnthologyBaseCell::recommendation() const
{
    QString ids;
    for (const auto &episode : videoList->episodes())
        ids += text(episode->videoId) + ',';
    const bool isAuto = SourceStatisticsConn::sharedInstance().isAutoPlayNext;
    return {{"rcdata", ids}, {"region", 2}, {"reqid", text(list()->reqid)}, {"ver", text(list()->ver)}, {"auto", isAuto ? "1" : "0"}};
}

void AnthologyBaseCell::postGetRecommend()
{
    if (text(list()->ver).isEmpty())
        return;
    QVariantMap report = recommendation();
    report["vidauto"] = report.take("auto");
    report["act"] = integer(videoListCategory->playPvid) == 2 ? "relatepv" : "interestpv";
    report["videoid"] = QString::number(m_videoId);
    OrvoStatisticsConn::buildRecommendWithDic(report);
}

void AnthologyBaseCell::postRecommendDataWithIndex(int index)
{
    if (!list() || text(list()->ver).isEmpty())
        return;
    QVariantMap report = recommendation();
    report["act"] = integer(videoListCategory->playPvid) == 2 ? "recommend_rel" : "recommend";
    report["hitid"] = QString::number(m_videoId);
    report["pos"] = QString::number(index + 1);
    report["videoid"] = QString::number(m_previousVideoId);
    OrvoStatisticsConn::buildRecommendWithDic(report);
}

#include "moc_AnthologyBaseCell.cpp"
