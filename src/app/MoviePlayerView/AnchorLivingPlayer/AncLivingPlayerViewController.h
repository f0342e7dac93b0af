#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/AncLivingView.h"
#include "MoviePlayerView/AnchorLivingPlayer/BottomWebView.h"
#include "MoviePlayerView/Widgets/Live/LiveRoomViewController.h"

// The page of an anchor's room: its player above its web panel. Both load anew whenever the page has appeared.
class AncLivingPlayerViewController : public LiveRoomViewController
{
    Q_OBJECT
public:
    using LiveRoomViewController::LiveRoomViewController;
    ~AncLivingPlayerViewController() override;
    static void open(const QVariantMap &parameters);    // over the tabs, unless a player is there

    // From when the view has loaded.
    AncLivingView *playerView = nullptr;
    BottomWebView *bottomWebView = nullptr;

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void clickBack() override;

    void changeViewCallBack(const QVariantMap &parameters) override;
    void setVotesNum(int votes) override { playerView->wVideoView->reloadVotesNum(votes); }

private:
    void cleanPage() override;
    void refreshUI() override { loadData(); }
    void loadData() { playerView->setVideoID(QString::number(videoID)); }
    void loadRoom();
};
