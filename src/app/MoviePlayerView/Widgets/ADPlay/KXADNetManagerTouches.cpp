#include "MoviePlayerView/Widgets/ADPlay/KXADNetManager.h"
#include "MoviePlayerView/Widgets/ADPlay/KXADView.h"
#include "platform/Clock.h"

// What the viewer does to the ads, and the pages that cover them.

void KXADNetManager::KXADViewButtonEvent(int event)
{
    switch (event) {
    case KXADView::Detail: return clickADDetail();
    case KXADView::SkipAD: return skipAD(ByHand);
    case KXADView::PauseImage: return clickPauseAD();
    case KXADView::PauseClosed: return hidePauseAD();
    case KXADView::VIPSkip: return clickVIPSkipAD();
    case KXADView::Return:
    case KXADView::Portrait:
    case KXADView::FullScreen:
        if (m_delegate)
            m_delegate->KXADButtonEvent(event, {}, false);
    }
}

void KXADNetManager::coverAD() { holds.set(Holds::PageOver, true); }
void KXADNetManager::hideADDetail() { holds.set(Holds::PageOver, false); }

void KXADNetManager::pauseADForDownloadingView()
{
    if (isADPlaying)
        coverAD();
}

void KXADNetManager::clickADDetail()
{
    const Ad ad = currentAdVideo();
    if (!ad || ad->clickThroughURL.isEmpty() || !m_delegate)
        return;
    coverAD();
    ad->clickTracking(postDict());
    m_reports.postADEvent(QStringLiteral("c"), m_currentAdIndex, getCurrentAd());
    detailDate = Clock::dateTime();
    m_delegate->KXADButtonEvent(
        KXADView::Detail, ad->clickThroughURL.toString(QUrl::FullyEncoded), ad->clickTroughExternal == 1);
}

void KXADNetManager::clickVIPSkipAD()
{
    m_reports.postADEvent(QStringLiteral("sk"), m_currentAdIndex, getCurrentAd());
    if (!m_delegate)
        return;
    coverAD();
    m_delegate->KXADButtonEvent(KXADView::VIPSkip, {}, false);
}

void KXADNetManager::ADVolumeChange(bool isOn)
{
    m_reports.postADEvent(isOn ? QStringLiteral("um") : QStringLiteral("m"), m_currentAdIndex, getCurrentAd());
}

void KXADNetManager::EnterBackground()
{
    m_adPlayer.pause();
    if (isADPlaying && !isMidADPlay && m_surplusTime >= 3)
        m_reports.postADQuit(m_adIndex, m_currentTotalTime - m_surplusTime);
}

// The picture while the film is paused

KXADNetManager::Ad KXADNetManager::imageAD() const
{
    return adTemplate() && !adTemplate()->imageAds.isEmpty() ? adTemplate()->imageAds.first() : nullptr;
}

void KXADNetManager::showPauseAD(qint64 position)
{
    const Ad ad = imageAD();
    if (!ad || ad->fileURL.isEmpty())
        return;
    ad->trackImpressions(postDict());
    isShowPauseAD = true;
    m_adView->showPauseAD(ad->fileURL);
    m_reports.currentTime = position;
    m_reports.postADEvent(QStringLiteral("s"), 1, ad);
}

void KXADNetManager::hidePauseAD()
{
    m_adView->hidePauseAD();
    if (std::exchange(isShowPauseAD, false))
        m_reports.postADEvent(QStringLiteral("sk"), 1, imageAD());
}

void KXADNetManager::clickPauseAD()
{
    const Ad ad = imageAD();
    if (!ad)
        return;
    m_reports.postADEvent(QStringLiteral("c"), 1, ad);
    ad->clickTracking(postDict());
    if (ad->clickThroughURL.isEmpty() || !m_delegate)
        return;
    coverAD();
    const QPointer alive(this);
    m_delegate->KXADButtonEvent(KXADView::Portrait, {}, false);
    if (alive && m_delegate)
        m_delegate->KXADButtonEvent(
            KXADView::PauseImage, ad->clickThroughURL.toString(QUrl::FullyEncoded), ad->clickTroughExternal != 0);
}

// The one in the corner of the film

std::shared_ptr<DVFloatVideoAd> KXADNetManager::isExistCornerAD() const
{
    return adTemplate() && !adTemplate()->floatAds.isEmpty() ? adTemplate()->floatAds.first() : nullptr;
}

std::shared_ptr<DVFloatVideoAd> KXADNetManager::isExistCornerAD(int second) const
{
    const auto ad = isExistCornerAD();
    return ad && ad->midTime == second ? ad : nullptr;
}

bool KXADNetManager::needShowCornerADDetail() const
{
    const auto ad = isExistCornerAD();
    return ad && !ad->clickThroughURL.isEmpty();
}

void KXADNetManager::showCornerADDetail()
{
    const auto ad = isExistCornerAD();
    if (!ad || !m_delegate)
        return;
    ad->clickTracking(postDict());
    if (!ad->clickThroughURL.isEmpty())
        m_delegate->KXADButtonEvent(
            KXADView::Detail, ad->clickThroughURL.toString(QUrl::FullyEncoded), ad->clickTroughExternal == 1);
}
