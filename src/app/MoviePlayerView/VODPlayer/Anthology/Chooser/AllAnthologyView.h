#pragma once
#include "MoviePlayerView/VODPlayer/Anthology/Chooser/DownloadDefinitions.h"
#include "MoviePlayerView/VODPlayer/Anthology/Chooser/DownloadRows.h"
#include "MoviePlayerView/VODPlayer/Anthology/EpisodePages.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "UIHelpper/Alerts/BottomPanel.h"
#include "UIHelpper/Widgets/CustomPullToRefreshView.h"
#include "UserPages/IAPUtil.h"

// What the chooser of all episodes of a list is opened with.
struct EpisodeChoice
{
    qint64 videoId = 0;
    QString url;
    QVariantMap parameters;
    bool isDownload = false;                            // to download them, not to watch one
    qint64 currentPage = 1;
    std::function<void()> downloadOpenVip = {};         // the viewer wants to become a member
    bool couldShowPlayingTips = true;                   // the row of `videoId` is marked

    struct Reply { std::shared_ptr<JsonHttpOperation> operation; std::shared_ptr<DownloadListOperation> list; NoAnswer failure; };
    std::optional<Reply> reply = {};                    // of an opener that has asked for the first page itself
    QString title = {};                                 // of the list
};

// All episodes of a list in a panel under the picture: to watch one of them, or to download them.
class AllAnthologyView : public BottomPanel, public IAPResultDelegate, private EpisodePages::Listener,
                         private CustomPullToRefreshDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AllAnthologyView, bool, isDownload)           // with the way to the downloads, and the definition
    SHOWS(AllAnthologyView, QString, title)
    SHOWS(AllAnthologyView, bool, isLoading, true)
    SHOWS(AllAnthologyView, bool, isEmpty)
    SHOWS(AllAnthologyView, bool, isLoadFailed)
    SHOWS(AllAnthologyView, QString, noPermissionLabel) // why the service refuses the list
    SHOWS(AllAnthologyView, int, selectedIndex, -1)     // what plays
    SHOWS(AllAnthologyView, int, downloadingCount)
    SHOWS(AllAnthologyView, int, currentDefinition)
    SHOWS(AllAnthologyView, QString, definitionChoiceButton)
    SHOWS(AllAnthologyView, QVariantList, definitionChoices)    // each with definition, name and needPay
    SHOWS(AllAnthologyView, bool, isChoosingDefinition)
    SHOWS(AllAnthologyView, CustomPullToRefreshView *, topRefreshView)
    SHOWS(AllAnthologyView, CustomPullToRefreshView *, bottomRefreshView)
    Q_PROPERTY(QAbstractItemModel *videoList READ shownList CONSTANT)
public:
    using Chosen = std::function<void(const EpisodeList::Episode &)>;
    static void open(const EpisodeChoice &choice, Chosen chosen = {});
    static void close();                                // at once
    static AllAnthologyView *current();

    explicit AllAnthologyView(QObject *parent = nullptr);
    DownloadRows *const videoList = new DownloadRows(this);
    QAbstractItemModel *shownList() const { return videoList; }
    std::function<void()> moreAnthologyBlock;           // a further page has come

    Q_INVOKABLE void didSelectRow(int row);
    Q_INVOKABLE void clickRetry();
    void iapSuccess() override { if (isDownload) clickRetry(); }        // more of it may be downloaded now
    Q_INVOKABLE void setDragged(bool isDragged) { m_pages.setDragged(isDragged); }
    Q_INVOKABLE void clickDefinitionButton() { isChoosingDefinition = true; }
    Q_INVOKABLE void closeDefinitions() { isChoosingDefinition = false; }
    Q_INVOKABLE void didChoseDefinition(int definition);
    Q_INVOKABLE void clickDownloadManageButton();
    Q_INVOKABLE void clickBackButton();
    void cancel() override;
signals:
    void scrollToRow(int row);                          // into the middle
    void showAtTopEdge(int row);

private:
    void loadData(const EpisodeChoice &choice);
    void firstPageAnswered(const JsonHttpOperation &request, const NoAnswer *failure) override;
    void furtherPageAnswered(EpisodePages::Side side, int newEpisodes, const NoAnswer *failure) override;
    void didStartLoading(CustomPullToRefreshView *view) override;
    CustomPullToRefreshView *createRefresh(EpisodePages::Side side);
    void freshTableView();
    void markPlaying();

    // Downloading (AllAnthologyViewDownloads.cpp)
    std::shared_ptr<DownloadListData> downloadData() const;
    void configureForDownload();
    void didSelectForDownload(const VideoListObject &episode);
    void addDownloadFile(const VideoListObject &episode);
    void askAboutDownload(const QString &key, bool hasFailed);
    void offerMembership(const QString &message);
    void postDownloadWithStatus(const QString &status, const QString &url, const QString &errorCode = {}, const QString &ex = {});

    const Holds::Hold m_rotateLock = OrvoPlayerUtils::turning().hold(Holds::PageOver);
    EpisodePages m_pages{*this};
    EpisodeChoice m_choice;
    Chosen m_chosen;
};
