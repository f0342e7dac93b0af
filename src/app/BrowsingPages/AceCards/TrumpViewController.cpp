/*
 * Runs the page of featured cards: it asks for the list whenever the page appears, fits the cards
 * to the answer and keeps the blurred background in step with the current card. The cards report
 * back through the delegate methods, which write likes and favourites into the shared records.
 * Likes are also remembered by video in m_admired, because each answer brings new records. The
 * ring that QML scrolls may hold more places than there are cards, so a place is reduced to a card
 * before use.
 */
#include "BrowsingPages/AceCards/TrumpViewController.h"
#include "BrowsingPages/TemplateJump.h"
#include "MainView/MainViewController.h"
#include "ServiceApi/SignIn.h"
#include "ServiceApi/Votes.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "WebPages/Share/ShareView.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"
#include <QPointer>

void TrumpViewController::viewDidLoad()
{
    connect(&KeyWindow::shared(), &KeyWindow::keyPressed, this, [this](int key) {
        if ((key == Qt::Key_Left || key == Qt::Key_Right) && KeyWindow::shared().isInFront(this))
            emit turn(key == Qt::Key_Left ? -1 : 1);
    });
    if (PhoneNavigationViewController *stack = navigationController())
        stack->setNavigationBarHidden(true);
    const QString given = text(UserDefaults::value(QStringLiteral("WPDetailTitle")));
    title = given.isEmpty() ? QStringLiteral("王牌强档") : given;
    pageControl->dotImage = "wangpai-pageControl";
    pageControl->currentDotImage = "wangpai-pageControl-selete";
    pageControl->dotSpaing = 3;
    // Both events can arrive while another tab is in front, so the list is asked for again just
    // when this one is current.
    for (const QString &name : {willEnterForegroundNotification, QStringLiteral("DissmissMoviePlayer")})
        NotificationCenter::observe(this, name, [this](const Notification &) {
            if (MainViewController::singleton()->isCurrent(Ways::cardsTab))
                startOperation();
        });
}

void TrumpViewController::viewWillAppear(bool) { startOperation(); }

void TrumpViewController::viewWillDisappear(bool)
{
    // Drops the request and the pending change of background, so that neither acts on a page that
    // has been left.
    m_trumpOperation.cancel();
    DelayedCalls::cancel(this);
}

void TrumpViewController::startOperation()
{
    // The loading sign is for an empty page; with cards present the refresh runs behind them.
    isLoading = m_cards.isEmpty();
    const auto ended = [this](bool isFailed) { isLoading = false, isLoadFailed = isFailed; };
    // A function rather than a finished request, so that the choice about the cache is made anew
    // for each request built.
    const auto build = [this] {
        const OperationPtr call = TrumpChannelList::buildOperation();
        call->enableCache = m_cards.isEmpty();          // the kept copy has old stars
        return call;
    };
    m_trumpOperation.askTillAnswered(build, [=, this](const auto &reply) { ended(false), operationComplete(reply->dataRecords()); },
                                     [=](const auto &) { ended(true); });
}

// The cards that are there stay, and so does the viewer's place among them.
void TrumpViewController::operationComplete(const QList<std::shared_ptr<TrumpChannelData>> &entries)
{
    const bool isOtherCount = entries.size() != m_cards.size();
    // Surplus cards leave the ring further down, before the event loop gets to delete them.
    while (m_cards.size() > entries.size())
        m_cards.takeLast()->deleteLater();
    while (m_cards.size() < entries.size()) {
        m_cards << new TrumpCardView(this);
        m_cards.last()->trumpDelegate = static_cast<TrumpCardDelegate *>(this);
    }
    for (qsizetype at = 0; at < entries.size(); ++at) {
        const auto admired = m_admired.constFind(integer(entries[at]->videoId));
        // The answer may be older than the viewer's like, so the larger count wins: with 42
        // remembered, an answer of 41 shows 42 and one of 50 shows 50.
        if (admired != m_admired.cend())
            entries[at]->admireCount = std::max(integer(entries[at]->admireCount), *admired);
        m_cards[at]->setContentWithData(entries[at], admired != m_admired.cend());
    }
    // With the same number of cards the ring already holds the right objects, and their new
    // contents are enough. Leaving it alone keeps the viewer's place.
    if (isOtherCount) {
        const QList<QObject *> views(m_cards.begin(), m_cards.end());
        // Cards A and B become A, B, A, B, while the page control still counts two.
        m_ring.replace(views.size() == 2 ? views + views : views);
        pageControl->setNumberOfPages(int(entries.size()));
        emit scrollToCurrentPage();
    }
    delayChangeBackgroundImg();
}

void TrumpViewController::scrollViewDidEndDecelerating(int place)
{
    // The empty check must come first, as it guards the remainder against division by zero. In a
    // ring of two doubled cards, place 3 is card 1.
    if (m_cards.isEmpty() || place % m_cards.size() == pageControl->currentPage)
        return;
    pageControl->setCurrentPage(int(place % m_cards.size()));
    delayChangeBackgroundImg();
}

void TrumpViewController::pictureDidLoad(TrumpCardView *card)
{
    if (card == currentCard())
        delayChangeBackgroundImg();
}

// Waits until the cards have rested for 0.3 seconds; each new call starts the wait again, so quick
// swipes cause one change. A picture that is not loaded by then is skipped, and pictureDidLoad
// comes back here when it is.
void TrumpViewController::delayChangeBackgroundImg()
{
    DelayedCalls::cancel(this);
    DelayedCalls::after(0.3, this, "changeBackgroundImg", [this] {
        if (const TrumpCardView *card = currentCard(); card && card->isImgComplete)
            backgroundView->changeBackgroundImgWithURLString(card->backgroundImg);
    });
}

// Written to the shared record, where the card's isReadyFavorite reads it.
void TrumpViewController::faviroteAction(TrumpCardView *card, bool isFavorite) { card->trumpChannelData->isFavorite = int(isFavorite); }

void TrumpViewController::admireAction(TrumpCardView *card)
{
    const qint64 videoId = integer(card->trumpChannelData->videoId);
    // One sum goes to both the record and m_admired; the latter outlives the record when a refresh
    // replaces it.
    card->trumpChannelData->admireCount = m_admired[videoId] = integer(card->trumpChannelData->admireCount) + 1;
    // The message appears even if the page has gone; the guarded pointer is for the count alone.
    ask<SupportOperation>(SupportOperation::postSupport(videoId, QStringLiteral("1")), {}, [=, page = QPointer(this)](const NoAnswer &why) {
        showToastWithMessage(&KeyWindow::shared(), refusalMessage(why));
        if (page)
            page->takeBackAdmire(videoId);
    });
}

void TrumpViewController::takeBackAdmire(qint64 videoId)
{
    m_admired.remove(videoId);
    for (TrumpCardView *card : std::as_const(m_cards))
        if (const auto entry = card->trumpChannelData; integer(entry->videoId) == videoId) {
            // Undoes the one that was added, either by the tap or by the larger count in
            // operationComplete: 41 was raised to 42 and returns to 41. Passing false then lets
            // the card be liked again.
            entry->admireCount = integer(entry->admireCount) - 1;
            card->setContentWithData(entry, false);
        }
}

void TrumpViewController::shareAction()
{
    if (const TrumpCardView *card = currentCard()) {
        const TrumpChannelData &entry = *card->trumpChannelData;
        ShareView::showVerticalShareView(QStringLiteral(""), text(entry.name), text(entry.image), text(entry.playUrl), text(entry.videoId));
    }
}

void TrumpViewController::touchAction(TrumpCardView *card)
{
    // The number of cards and the tapped one counted from 1: the second of five gives "5.2".
    const QString place = QStringLiteral("%1.%2").arg(m_cards.size()).arg(m_cards.indexOf(card) + 1);
    SourceStatisticsConn::sharedInstance().setVVSourceWithDic({{"VS6", place}});
    SourceStatisticsConn::sharedInstance().setPVSourceWithDic({{"PS6", place}});
    TemplateJump jump(this);
    jump.appliesAnthologyPolicy = false;
    jump.unknownType = &TemplateJump::jumpToUpdatePage;
    jump.targets.remove("undefined");
    // The same type leads to two players, and ext decides: 1 opens the paid live page, other
    // values the concert.
    jump.targets["concertliveplayer"] = [](TemplateJump &jump, const TemplateJump::Card &live) {
        integer(live->ext) == 1 ? jump.jumpToPayLive(live) : jump.jumpToConcertLive(live);
    };
    jump.jumpHandle(card->trumpChannelData);
}

#include "moc_TrumpViewController.cpp"
