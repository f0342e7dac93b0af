#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorBarrageTableView.h"
#include "MoviePlayerView/Barrage/AnchorBarrageView.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"

static const QByteArray commentReadAction = "startBarrageOperation", commentTickAction = "addMessageView";

void AnchorBarrageTableView::stopTime()
{
    stopBarrageTimer();
    DelayedCalls::cancel(this, commentReadAction);
    m_barrageHttpOperation.cancel();
}

// Reading

void AnchorBarrageTableView::startOperation()
{
    DelayedCalls::cancel(this, commentReadAction);
    if (Surroundings::phone().state() == Surroundings::Background)
        return readAgainAfter(2);                       // nobody reads them
    const auto read = BarrageOperation::buildOperationWithParams(
        {{"videoId", QString::number(m_room.videoId)}, {"category", m_room.category},
         {"currentTimeKey", isPresent(m_currentTimeKey) ? text(m_currentTimeKey) : QStringLiteral("0")}});
    // Refused, it waits until the comments are switched on again.
    m_barrageHttpOperation.ask(read, [this](const auto &reply) { take(reply->dataRecord()); }, {}, [this] { startOperation(); });
}

void AnchorBarrageTableView::readAgainAfter(qint64 seconds)
{
    constexpr qint64 day = 86400;
    DelayedCalls::after(seconds < 2 ? 10 : std::min(seconds, day), this, commentReadAction, [this] { startOperation(); });
}

void AnchorBarrageTableView::take(const std::shared_ptr<BarrageData> &read)
{
    if (!read)
        return;
    m_currentTimeKey = read->currentTimeKey;
    readAgainAfter(integer(read->interval));
    if (integer(read->total) > 0)
        m_barrageArray = read->datas.all();
}

// Showing

void AnchorBarrageTableView::startBarrageTimer()
{
    stopBarrageTimer();
    DelayedCalls::after(1, this, commentTickAction, [this] { startBarrageTimer(); });
    addMessageView();
}

void AnchorBarrageTableView::stopBarrageTimer() { DelayedCalls::cancel(this, commentTickAction); }

void AnchorBarrageTableView::addMessageView()
{
    if (m_barrageArray.isEmpty())
        return;
    auto *row = new AnchorBarrageView(this);
    row->setBarrage(*m_barrageArray.takeFirst());
    rows.append(row);
    constexpr double grows = 0.6, stays = 1, fades = 8;
    DelayedCalls::after(grows + stays + fades, row, "remove", [this, row] {
        rows.remove(row);
        row->deleteLater();
    });
}

#include "moc_AnchorBarrageTableView.cpp"
