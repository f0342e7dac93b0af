#include "MoviePlayerView/Barrage/BarrageScrollView.h"
#include "MoviePlayerView/Barrage/BarrageSizeCalculator.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/Clock.h"
#include "platform/RunLoop.h"
#include <algorithm>

namespace BubbleRole {
enum { Title = Qt::UserRole, IconUrl, IsSendedBySelf, Type };
}

void BarrageBubbles::add(const NewBarrageData &bubble)
{
    beginInsertRows({}, 0, 0);
    m_bubbles.prepend(bubble);
    endInsertRows();
    if (m_bubbles.size() <= 100)
        return;
    beginRemoveRows({}, 100, 100);
    m_bubbles.removeLast();
    endRemoveRows();
}

void BarrageBubbles::remove(const NewBarrageData &own)
{
    const auto isIt = [&](const NewBarrageData &one) { return one.isSendedBySelf && one.barrageTime == own.barrageTime; };
    const int row = int(std::ranges::find_if(m_bubbles, isIt) - m_bubbles.begin());
    if (row == m_bubbles.size())
        return;
    beginRemoveRows({}, row, row);
    m_bubbles.removeAt(row);
    endRemoveRows();
}

void BarrageBubbles::clear()
{
    beginResetModel();
    m_bubbles.clear();
    endResetModel();
}

QVariant BarrageBubbles::data(const QModelIndex &index, int role) const
{
    const NewBarrageData bubble = m_bubbles.value(index.row());
    switch (role) {
    case BubbleRole::Title: return bubble.title.left(400);      // more than two lines ever hold
    case BubbleRole::IconUrl: return bubble.iconUrl;
    case BubbleRole::IsSendedBySelf: return bubble.isSendedBySelf;
    case BubbleRole::Type: return int(BarrageSizeCalculator::barrageTypeWithData(bubble));
    }
    return {};
}

QHash<int, QByteArray> BarrageBubbles::roleNames() const
{
    return {{BubbleRole::Title, "title"}, {BubbleRole::IconUrl, "iconUrl"}, {BubbleRole::IsSendedBySelf, "isSendedBySelf"},
            {BubbleRole::Type, "type"}};
}

BarrageScrollView::~BarrageScrollView()
{
    if (barrageDataManager)
        barrageDataManager->removeBarrageLoader();
}

// Feeding

void BarrageScrollView::makeBarrageVisible()
{
    m_isVisible = true;
    goBackToNewest();
}

void BarrageScrollView::makeBarrageInvisible()
{
    m_isVisible = false;
    scheduleFeeding();
}

void BarrageScrollView::scheduleFeeding()
{
    DelayedCalls::cancel(this, "addBarrageAction");
    if (!isFeeding())
        return;
    DelayedCalls::after(0.15, this, "addBarrageAction", [this] {
        scheduleFeeding();
        if (const auto picked = barrageDataManager ? barrageDataManager->barrageShouldToAdd(true) : std::nullopt)
            addBarrageToScreen(*picked);
    });
}

void BarrageScrollView::addBarrageToScreen(const NewBarrageData &data)
{
    barrageViewArray->add(data);
    emit didAddBarrage();
}

void BarrageScrollView::addBarrageWithBarrageContent(const QString &content)
{
    const auto user = UserInfoAccesser::getUserInfo();
    addBarrageToScreen({.title = content, .iconUrl = text(user->avatar), .isSendedBySelf = true,
                        .barrageTime = QString::number(Clock::now(), 'f'), .isVip = integer(user->isVip)});
}

bool BarrageScrollView::sendBarrage(const QString &content, const Call &failed)
{
    if (!barrageDataManager)
        return false;
    addBarrageWithBarrageContent(content);
    goBackToNewest();
    const auto gone = [failed, bubbles = QPointer(barrageViewArray), own = barrageViewArray->all().first()] {
        if (bubbles)
            bubbles->remove(own);                       // it passed for sent
        failed();
    };
    barrageDataManager->sendBarrageWithMessage(content, gone);
    return true;
}

// The viewer scrolls back

void BarrageScrollView::setIsUserOperate(bool isUserOperate)
{
    DelayedCalls::cancel(this, "scrollBack");
    m_isUserOperate = isUserOperate;
    scheduleFeeding();
}

void BarrageScrollView::goBackToNewest()
{
    if (m_isUserOperate)
        emit scrollToNewest();
    setIsUserOperate(false);
}

void BarrageScrollView::scrollViewWillBeginDragging()
{
    setIsUserOperate(true);
}

void BarrageScrollView::scrollViewDidEndMoving(bool isAtNewest)
{
    setIsUserOperate(!isAtNewest);
    if (isAtNewest)
        return;
    DelayedCalls::after(5, this, "scrollBack", [this] { goBackToNewest(); });
}

#include "moc_BarrageScrollView.cpp"
