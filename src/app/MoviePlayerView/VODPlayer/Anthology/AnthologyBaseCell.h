#pragma once
#include "MoviePlayerView/VODPlayer/Anthology/AnthologyDelegate.h"
#include "MoviePlayerView/VODPlayer/Anthology/EpisodeList.h"
#include "MoviePlayerView/VODPlayer/Anthology/EpisodePages.h"
#include "ServiceApi/Videos.h"
#include "UIHelpper/Widgets/CustomPullToRefreshView.h"
#include <QPointer>

// A list of episodes, or of other videos that go with one: it loads by pages to both sides, marks what plays, and tells
// the players by "Notification_HasNextVideo" what comes next.
class AnthologyBaseCell : public QObject, public CustomPullToRefreshDelegate, private EpisodePages::Listener
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AnthologyBaseCell, QString, title)
    SHOWS(AnthologyBaseCell, bool, isMoreHidden, true)
    SHOWS(AnthologyBaseCell, bool, isLoading)
    SHOWS(AnthologyBaseCell, int, selectedIndex, -1)    // what plays; -1: none of these
    SHOWS(AnthologyBaseCell, CustomPullToRefreshView *, leftRefresh)
    SHOWS(AnthologyBaseCell, CustomPullToRefreshView *, rightRefresh)
    Q_PROPERTY(QAbstractItemModel *videoList READ shownList CONSTANT)
public:
    using QObject::QObject;
    EpisodeList *const videoList = new EpisodeList(this);
    QAbstractItemModel *shownList() const { return videoList; }
    using Category = std::shared_ptr<VideoListCategory>;
    Weak<AnthologyDelegate> anthologyDelegate;
    Category videoListCategory;
    int dataType = 0;                                   // 0 comes in pages, 1 belongs to the video, 2 to the collection
    int downloadType = 0;
    int tag = 0;                                        // its row
    bool isHidden = false;
    bool isMissing = false;                             // there was no answer: it takes no room until it comes

    // In the same collection only the mark moves. `pageCount` is the page that holds the video.
    void freshData(const Category &category, qint64 videoId, qint64 collectionId, int tag, int selectType, qint64 pageCount);
    void load();                                        // its page that holds the video
    void selectedVideoId(qint64 videoId, bool isManual);
    void markPlaying();                                 // chosen elsewhere, and its info may be late
    int playingRow() const { return videoList->indexOf(playingVideoId()); }     // -1: it isn't in this list
    bool getNextUrl();                                  // goes on to the next one, if there is one
    bool asksForMissingPage();                          // the next one may be on a page that hasn't come yet
    bool hasNextUrl() const { return selectedIndex < videoList->rowCount() - 1; }
    void disSelect() { selectedIndex = -1; m_isCurrent = false; }
    qint64 listVideoId() const { return integer(m_parameters["videoId"]); }     // whose list it is; 0: a collection's
    void cleanMemory();

    Q_INVOKABLE void didSelectItem(int row);
    Q_INVOKABLE void moreButton();
    Q_INVOKABLE void setDragged(bool isDragged) { m_pages.setDragged(isDragged); }
    void didStartLoading(CustomPullToRefreshView *view) override;
signals:
    void scrollToItem(int row);                         // into the middle
    void scrollToStart();
    void showAtLeftEdge(int row);                       // at once

protected:
    virtual void tellNextVideo() const;

private:
    void firstPageAnswered(const JsonHttpOperation &request, const NoAnswer *failure) override;
    void furtherPageAnswered(EpisodePages::Side side, int newEpisodes, const NoAnswer *failure) override;
    std::shared_ptr<VideoListOperation> list() const { return std::dynamic_pointer_cast<VideoListOperation>(m_pages.list()); }
    void pageMerged();
    qint64 playingVideoId() const;
    void tellNull();
    void selectedVideoIndex(int index, bool isManual);
    void announceNextVideo();
    void setSources(int way);
    void postGetRecommend();
    void postRecommendDataWithIndex(int index);
    QVariantMap recommendation() const;
    qint64 idAt(int row) const;

    EpisodePages m_pages{*this};
    QString m_url;
    QVariantMap m_parameters;
    qint64 m_videoId = 0;                               // to be marked
    qint64 m_previousVideoId = 0;
    qint64 m_collectionId = -1;
    qint64 m_playingPage = 1;                           // holds what plays, should it be in this list
    bool m_isCurrent = false;                           // was marked before it loaded anew: the next video is one of these
    bool m_isPageMissing = false;                       // the one behind these
    bool m_isOvertaken = false;                         // the list came for a video that no longer played
};

// Its looks, by `displayType`: 0 numbers, 2 upright pictures, anything else pictures of scenes.
class AnthologyTVCell : public AnthologyBaseCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using AnthologyBaseCell::AnthologyBaseCell;
};

class AnthologyHPCell : public AnthologyBaseCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using AnthologyBaseCell::AnthologyBaseCell;
};

class AnthologyVPCell : public AnthologyBaseCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using AnthologyBaseCell::AnthologyBaseCell;
};
