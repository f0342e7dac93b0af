#include "MoviePlayerView/Widgets/ADPlay/BaseADControlView.h"

void BaseADControlView::setDelegate(ADControlViewDelegate *delegate)
{
    m_delegate = delegate;
    volumeButton->freshStatus();
}

void BaseADControlView::clickButtonType(int code)
{
    if (m_delegate)
        m_delegate->ADControlViewButtonCallback(code);
}

void BaseADControlView::setSurplusTime(int seconds)
{
    m_surplusTime = seconds;
    freshTitle();
}

void BaseADControlView::hasDetailEvent(bool hasNone)
{
    hasAdDetail = !hasNone;
    freshTitle();
}

void BaseADControlView::freshTitle()
{
    const QString time = m_surplusTime < 0 ? QString() : QStringLiteral("%1").arg(m_surplusTime, 2, 10, QLatin1Char('0'));
    surplusButton = QStringLiteral("广告") + time + (hasAdDetail ? QStringLiteral("·查看详情") : QString());
}

void SmallADControlView::showAdDetail()
{
    if (hasAdDetail)
        clickButtonType(SmallDetail);
}

void LargeADControlView::showAdDetail()
{
    if (hasAdDetail)
        clickButtonType(LargeDetail);
}

#include "moc_BaseADControlView.cpp"
