#pragma once
#include "UIHelpper/Alerts/AlertView.h"
#include <QPointer>

// What plays for the viewer, be it a view or a page: it follows the application's life and the network, knows on which
// network it may play, and asks one question at a time. The answers come to the AlertViewDelegate's operations.
class PlayerHost : public AlertViewDelegate
{
public:
    ~PlayerHost() override { dismissAlert(); }

    static bool passReviewStateProcess(bool isUnderReview);         // what is under review plays on Wi-Fi only
    virtual bool nonWifiPlayEnable() const;             // may play on the network that there is, without a question
    bool playOverCellular = false;                      // the viewer agreed

    void showPlayingAlertWithTag(int tag, const QString &title, const QString &message, const QString &cancel,
                                 const QString &confirm);

protected:
    enum { NetworkChanged = 1000, WifiOnly = 1002 };    // tags of alerts
    void showWifiOnlyAlert();
    void showContinueAlert(int tag);                    // over the cellular network
    static QString cellularName();                      // "4G", or what it is called while nobody knows
    void dismissAlert();
    QPointer<AlertView> alert;

    void addObservers(QObject *observer);               // who is also this host
    virtual void ResignActive();
    virtual void BecomeActive();
    virtual void EnterBackground();
    virtual void EnterForeground();
    virtual void observeNetworkChanged() {}
};
