#pragma once
#include "MoviePlayerView/Widgets/Hosts/VHPlayerView.h"
#include "platform/Http.h"

// A player that asks before it plays over the cellular network, unless the viewer switched the question off, and offers
// the carrier's data pack first when there is one. One yes lasts as long as the player.
class CellularPlayerView : public VHPlayerView
{
    Q_OBJECT
public:
    using VHPlayerView::VHPlayerView;
    ~CellularPlayerView() override;

    bool nonWifiPlayEnable() const override { return PlayerHost::nonWifiPlayEnable(); }
    void dismissFeedbackVC();                           // closes the page that was presented over the player

protected:
    void observeNetworkChanged() override;
    void showCellularPackAlert();                       // asks before anything was loaded
    bool isAskingOverCellular() const { return m_question && !m_question->get_isLeaving(); }
    void stopAskingOverCellular();                      // the question is settled, or no longer of interest
    void presentOverPlayer(const QString &url);

    // What each player does about the answers.
    virtual void startOverCellular() = 0;               // yes, before anything was loaded
    virtual void resumeOverCellular() { play(); }       // yes, after it had begun
    virtual void resumeOnNetwork() = 0;                 // what couldn't be loaded may be now
    virtual bool usesNetwork() const { return !holds.isHeldFor(Holds::Casting); }     // or would, if it might
    virtual void manullyExitOverCellular() { askPage(Leave); }
    virtual QString nameOfCellular() const;             // as the viewer is told that it is in use

private:
    void showOriginalCellularAlert();
    void showCellularPack();
    void showCellularPackDetail();
    void packAnswered(const QByteArray &body);
    void askToContinue(int tag, void (CellularPlayerView::*yes)());
    void agree(void (CellularPlayerView::*yes)());
    void cancelPackRequest();
    void tellOnce(const QString &message);

    HttpQueue m_queue;
    std::shared_ptr<HttpOperation> m_packRequest;
    QVariantMap m_cellularPackInfo;                     // the offer
    QPointer<AlertView> m_question;
    bool m_isShowedCellularNotify = false;
    bool m_isPackDetailOpen = false;
};
