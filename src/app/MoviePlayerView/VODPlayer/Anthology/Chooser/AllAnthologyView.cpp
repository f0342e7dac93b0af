#include "MoviePlayerView/VODPlayer/Anthology/Chooser/AllAnthologyView.h"
#include "BaseKit/Addresses.h"
#include "DownloadModel/DownloadLists.h"
#include "MoviePlayerView/Widgets/Hosts/SourcePlayerView.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "platform/Log.h"
#include "platform/RunLoop.h"
#include <QPointer>

static QPointer<AllAnthologyView> openChooser;

AllAnthologyView *AllAnthologyView::current() { return openChooser; }

void AllAnthologyView::open(const EpisodeChoice &choice, Chosen chosen)
{
    close();
    auto *const chooser = new AllAnthologyView;
    openChooser = chooser;
    chooser->m_chosen = std::move(chosen);
    chooser->isDownload = choice.isDownload;
    chooser->showAnimation();
    chooser->loadData(choice);
}

void AllAnthologyView::close()
{
    if (AllAnthologyView *const chooser = std::exchange(openChooser, nullptr)) {
        chooser->m_pages.clear();
        chooser->dismissAnimation();
        KeyWindow::shared().removeSubview(chooser);
    }
}

AllAnthologyView::AllAnthologyView(QObject *parent) : BottomPanel(parent)
{
    const auto count = [this] { downloadingCount = DownloadList::singleton().count(); };
    connect(&DownloadChanges::shared(), &DownloadChanges::downloadListChanged, this, count);
    count();
}

void AllAnthologyView::clickBackButton()
{
    if (!isUp)
        return;
    dismissAnimation();
    SourceStatisticsConn::sharedInstance().setFromPageSourceWithDic(OrvoStatisticsConn::getFromPage());
    OrvoStatisticsConn::postPageViewBackStatisticsWithNumber(isDownload ? "60" : "45");
}

void AllAnthologyView::cancel()
{
    if (isChoosingDefinition)
        isChoosingDefinition = false;
    else
        clickBackButton();
}

void AllAnthologyView::didSelectRow(int row)
{
    const EpisodeList::Episode episode = videoList->episodes().value(row);
    if (!episode || !isUp)
        return;
    if (isDownload)
        return didSelectForDownload(*episode);
    if (row == selectedIndex)
        return;
    selectedIndex = row;
    if (m_chosen) {
        m_chosen(episode);
        clickBackButton();
    }
}

// Loading

void AllAnthologyView::loadData(const EpisodeChoice &choice)
{
    m_choice = choice;
    const qint64 page = std::max<qint64>(1, choice.currentPage);
    if (choice.reply)
        return m_pages.startWithReply(choice.reply->operation, page, choice.reply->object, choice.reply->error);
    const OperationPtr request = isDownload ? DownloadListOperation::getDownloadListByParams(choice.parameters, &m_pages)
                                            : VideoListOperation::getVideosListByParams(choice.url, &m_pages, choice.parameters);
    if (isDownload)
        LogInfo("getDownloadListStart|", QStringLiteral("videoId:%1,Url:%2").arg(QString::number(choice.videoId), withoutTicket(request->key)));
    m_pages.start(request, page);
}

static QString refusalLine(const QVariant &code, const QVariant &message)
{
    return QStringLiteral("err_code:%1, err_msg:%2").arg(text(code), withoutTicket(text(message)));
}

void AllAnthologyView::firstPageAnswered(const JsonHttpOperation &request, const EpisodePages::Page &page, const Error &error)
{
    isLoading = false;
    isLoadFailed = !page;
    if (!page) {
        const CDNErrorCode::Description failure = SourcePlayerView::sourceFailure(request, error);
        postDownloadWithStatus("-1", request.key, failure.errorCode, failure.ex());
        LogError("GetDownloadList->Fail,", refusalLine(failure.errorCode, error.description));
        return freshTableView();
    }
    if (!EpisodePages::isUsable(page)) {
        noPermissionLabel = text(page->err_msg);
        LogError("GetDownloadList->Fail,", refusalLine(page->err_code, page->err_msg));
        return postDownloadWithStatus("0", request.key, "105000");
    }
    LogInfo("GetDownloadList->Success", QString());
    noPermissionLabel = QString();
    replaceView(topRefreshView, createRefresh(EpisodePages::Before));
    replaceView(bottomRefreshView, createRefresh(EpisodePages::Behind));
    freshTableView();
    configureForDownload();
    postDownloadWithStatus("0", request.key);
    if (selectedIndex > 0)
        onNextTurn(this, [this] { emit scrollToRow(selectedIndex); });
}

void AllAnthologyView::freshTableView()
{
    videoList->show(m_pages.episodes());
    isEmpty = videoList->rowCount() == 0;
    if (m_choice.couldShowPlayingTips)
        selectedIndex = videoList->indexOf(m_choice.videoId);
}

CustomPullToRefreshView *AllAnthologyView::createRefresh(EpisodePages::Side side)
{
    auto *const view = new CustomPullToRefreshView(side == EpisodePages::Before ? CustomPullToRefreshView::Top : CustomPullToRefreshView::Bottom,
                                                   this, this);
    view->setIsDirectLoad(true);
    view->setupTip("正在加载", CustomPullToRefreshView::Loading);
    view->isPullable = [this, side] { return m_pages.hasMore(side); };
    return view;
}

void AllAnthologyView::didStartLoading(CustomPullToRefreshView *view)
{
    const bool isTop = view == topRefreshView;
    const auto request = m_pages.load(isTop ? EpisodePages::Before : EpisodePages::Behind);
    if (!request)
        view->didLoadComplete();
    else if (isTop)
        LogInfo("getPreDownloadListStart|", "Url:" + withoutTicket(request->key));
    else
        LogInfo("getNextDownloadListStart|", "Url:" + withoutTicket(request->key));
}

void AllAnthologyView::furtherPageAnswered(EpisodePages::Side side, const EpisodePages::Page &page, int newEpisodes)
{
    const bool isTop = side == EpisodePages::Before;
    (isTop ? topRefreshView.value() : bottomRefreshView.value())->didLoadComplete();
    if (!page)
        return;
    if (!EpisodePages::isUsable(page)) {
        const QString line = refusalLine(page->err_code, page->err_msg);
        return isTop ? LogError("GetPreDownloadList->Fail,", line) : LogError("GetNextDownloadList->Fail,", line);
    }
    isTop ? LogInfo("GetPreDownloadList->Success", QString()) : LogInfo("GetNextDownloadList->Success", QString());
    freshTableView();
    if (isTop)
        emit showAtTopEdge(newEpisodes);
    if (moreAnthologyBlock)
        moreAnthologyBlock();
}

#include "moc_AllAnthologyView.cpp"
