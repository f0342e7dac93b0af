#pragma once
#include "OrvoPlayer/KXVideoQueuePlayerViewTemple.h"
#include "UIHelpper/After.h"
#include <QPointer>

class KXADNetManagerDelegate : public Delegate
{
public:
    virtual void KXADPlayerAllDownloadFinished() {}     // once a video, before its first break is over: the film may load
    virtual void KXADPlayerOver() {}                    // a break has ended: the film may play
    // 0 back, 1 details, 4 a tap on the pause image, 6 portrait, 7 full screen, 8 skip by becoming a member
    virtual void KXADButtonEvent(int /*event*/, const QString & /*info*/, bool /*external*/) {}
    virtual void vipAutoSkipAd() {}                     // members see none
};

// The ads of one player. There are none yet, so the break before each film ends as it begins.
class KXADNetManager : public QObject
{
public:
    explicit KXADNetManager(KXVideoQueuePlayerViewTemple *adView) : adView(adView) {}
    void setDelegate(KXADNetManagerDelegate *delegate) { m_delegate = delegate; }

    // Asks for the ads of a video and plays those before it.
    void applyNet(qint64 /*videoId*/, const QString & /*pcUrl*/, qint64 collectionId, const QString & /*params*/)
    {
        this->collectionId = collectionId;
        isFinishedADPlay = false;
        m_break(0, [this] {
            const QPointer alive(this);
            isFinishedADPlay = true;
            if (m_delegate)
                m_delegate->KXADPlayerAllDownloadFinished();
            if (alive && isFinishedADPlay && m_delegate)
                m_delegate->KXADPlayerOver();
        });
    }
    void exitADPlay() { m_break.cancel(); }             // ends everything without a word

    // Every second of the film: whether a countdown to the next break has just begun, and its seconds or -1.
    bool adTicket(int /*second*/, int *count) { *count = -1; return false; }
    bool isExistMidAD(int /*second*/) { return false; } // a break begins now

    void setIsAllowPlay(bool allow) { isAllowPlay = allow; }
    void hideADDetail() { setIsAllowPlay(true); }       // the page over the ad has closed
    void hidePauseAD() { isShowPauseAD = false; }
    bool needShowCornerADDetail() const { return false; }
    void showCornerADDetail() {}

    qint64 collectionId = 0;
    bool isADPlaying = false;
    bool isMidADPlay = false;
    bool isFinishedADPlay = false;
    bool isShowPauseAD = false;
    bool isAllowPlay = true;
private:
    const QPointer<KXVideoQueuePlayerViewTemple> adView;
    Weak<KXADNetManagerDelegate> m_delegate;
    After m_break{this};
};
