#pragma once
#include "MoviePlayerView/Widgets/Hosts/CellularPlayerView.h"
#include "MoviePlayerView/Widgets/VideoView/TurningVideoView.h"
#include "NetworkModel/Ask.h"
#include "NetworkModel/CDNErrorCode.h"
#include "UserPages/IAPUtil.h"

// A player that asks the service whether and from where it may play. One opening runs from `applyNet` to a picture or to a
// panel that says why there is none, and what the viewer can do: try again, sign in, buy, use a ticket.
class SourcePlayerView : public CellularPlayerView, public VideoViewDelegate, public IAPResultDelegate
{
    Q_OBJECT
public:
    SourcePlayerView(TurningVideoView *videoView, KXVideoQueuePlayerViewTemple *adView, QObject *parent);
    TurningVideoView *turningView() const { return static_cast<TurningVideoView *>(videoView.value()); }

    virtual void exitClear() = 0;                       // the page has been left; what comes later changes nothing
    void asyncShowError(int code, const QString &message);      // any thread
    void releaseLockedFullScreen();
    void openAnew();                                    // once no page lies in front
    // Someone has signed in, to play this or, where it was refused, for whatever it was.
    bool isOpenedBySignIn() const;
    static bool hasUnconfirmedPurchase(qint64 videoId); // of the signed-in user: a membership, or this video

    void iapSuccess() override;
    void iapActionWithType(int tag, int entranceType) override;
    void ticketForVideoWithAlertMsg(const QString &message) override;
    void alertView(AlertView *, int clickedButtonAtIndex) override;
    void cancelButtonClickedOnAlertView(AlertView *) override;
    static CDNErrorCode::Description sourceFailure(const JsonHttpOperation &request, const Error &error);

protected:
    using Buttons = QList<std::shared_ptr<AuthFailedButtonData>>;
    using Button = std::shared_ptr<const AuthFailedButtonData>;
    static inline const QByteArray openingAction = "opening";  // what follows in a later turn, unless another opening begins
    static inline const QString serverTrouble = QStringLiteral("报告！服务器闹情绪啦，点我重试～");
    static inline const QString streamTrouble = QStringLiteral("糟糕！视频服务器掉链子了，点我重试~");

    // What each player does in its own way. A refusal is a reply, too: it says what the viewer can do. None: it failed.
    virtual OperationPtr sourceCall() const = 0;
    virtual void sourceAnswered(const JsonHttpOperation &request, const std::shared_ptr<JsonData> &reply, const Error &error) = 0;
    virtual void retryFromPanel(int code) = 0;
    virtual void buyActionWithIapType(const char *iapType, int entranceType) = 0;
    virtual QString logText() const = 0;                // which video it is
    virtual qint64 purchasedVideoId() const { return videoID().toLongLong(); }
    virtual void didReceiveRotateNotif(bool isPortrait) { setOrientation(isPortrait ? Portrait : LandscapeRight); }
    void setFullScreen(bool full) override { turningView()->setFullScreen(full); }

    // The opening
    virtual void cancelNetOperation();
    virtual void playEnds() {}                          // its last reports
    void endOpenings();                                 // for good; an unanswered request is answered as cancelled
    void afterReview(const QVariant &reviewState, std::function<void()> start);
    static QString sourceFailureMessage(const Error &error);
    // After no answer: behind the panel, which stays until there is one, and without a report. Without an address the
    // source is asked for. A new opening calls it off.
    void goOnOnceAnswered(const QString &address, const Call &goOn);
    void look(const QString &address, const std::function<void(bool isThere)> &looked);     // while the panel stands there
    void askForSource(const OperationPtr &call);
    Ask<JsonData> m_sourceRequest;                      // until it is answered
    AskAgain m_again;
    bool m_isDismissed = false;

    // Networks
    enum class HeldBack { Nothing, Opening, Track, Stream };
    static bool isNetConnected();
    void holdBack(HeldBack what);
    void reloadFromScratch();                           // the current track, as soon as the network may be used
    void showNoNetwork();
    virtual bool mayLoad() const;                       // what is held back
    void resumeOnNetwork() final;
    bool usesNetwork() const override;
    void goOn() override;
    HeldBack m_heldBack = HeldBack::Nothing;            // not loaded, for want of a network that may be used

    // The interactive overlay lasts from `playVideo` until the player is stopped.
    void initVideoPlusPlusModule(bool isLive);
    void removeVideoPlusPlusView();

    // Panels (SourcePlayerViewPanels.cpp)
    struct Refusal { qint64 code; QString message, info; Buttons middle; Button bottom; };
    bool showKnownRefusal(const Refusal &refusal);      // false: its code is the player's own to answer
    static std::shared_ptr<AuthFailedButtonData> createDataWithTag(int tag, const QString &title);
    void asyncAddAuthView(int code, const QString &message, const QString &info, const Buttons &middle, const Button &bottom);
    virtual void makeWayForPanel();
    void showErrorPanel(int code, const QString &message);
    virtual bool isRefused() const { return turningView()->portraitLayer()->authResultView; }
    virtual bool isOpenedByPurchase() const { return isRefused() || turningView()->portraitLayer()->hasPanel() || m_sourceRequest.operation(); }
    bool isPaid(bool isBought) const;                   // what a panel asks for; its proof may be missing yet
    void openPurchase(const char *iapType, const char *sourceType, int entranceType);
    void askForOwner();
    virtual void stillRefused(const std::shared_ptr<JsonData> &) {}

private:
    enum AlertTag { TicketNeedsLogin = JsonData::NeedsLogin, TicketNeedsMembership = 10008, UseTicket = 10009 };
    void showControlsSoon();
    void showAuthentication(int code, const QString &message, const QString &info, const Buttons &middle, const Button &bottom);
    void useTicket();
    void consumeTicket();
    void ticketRefused(const NoAnswer &why);

    Ask<JsonData> m_quietRequest, m_ticketRequest;
    bool m_isTicketUnanswered = false;                  // it may have been used all the same
    QPointer<AlertView> m_ticketAlert;
};
