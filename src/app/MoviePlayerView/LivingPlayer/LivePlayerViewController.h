#pragma once
#include "MoviePlayerView/LivingPlayer/LivePlayerView.h"
#include "MoviePlayerView/LivingPlayer/Panel/BottomControlView.h"
#include "MoviePlayerView/Widgets/Live/LiveRoomViewController.h"

// The page of an activity that is filmed live by one camera or several. It asks what the activity is and how many watch,
// and knows which camera plays.
class LivePlayerViewController : public LiveRoomViewController
{
    Q_OBJECT
public:
    using LiveRoomViewController::LiveRoomViewController;
    static void open(qint64 activityId, bool isNeedPay);            // over the tabs, unless a player is there
    bool isNeedPay = false;

    // From when the view has loaded.
    LivePlayerView *playerView = nullptr;
    LivePlayerControlView *controlView = nullptr;
    BottomControlView *bottomControlView = nullptr;
    std::unique_ptr<NewBarrageDataManager> barrageDataManager;      // of the camera that plays, if the activity has comments

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    void processMemeoryWarning() override;
    void upDateVideoId(qint64 cameraId) override;       // the service's choice
    void changeViewCallBack(const QVariantMap &parameters) override;

private:
    void cleanPage() override;
    void refreshUI() override;
    void loadData();
    void loadInformation();
    void loadOnLineData();
    void showInformation(const std::shared_ptr<PhoneLiveUrlObject> &info);
    void showOnLineData();
    void webViewChangeVideo(const QVariantMap &camera);
    void updateCamaraId(qint64 cameraId, const QString &name = {});
    void updateBarrage();
    void setVideoTitle(const QString &title);
    std::array<LiveCameraSeclectionView *, 2> cameraChoosers() const;

    Ask<phoneActivityLiveOperation> m_infoRequest;
    Ask<LiveOnLineOperation> m_onLineRequest;
    std::shared_ptr<PhoneLiveUrlObject> m_liveInfo;     // none until it has come
    std::shared_ptr<LiveOnLineData> m_onLineData = std::make_shared<LiveOnLineData>();
    qint64 m_cameraId = 0;                              // that plays; 0 until somebody has named it
    QString m_cameraName;                               // as whoever chose it calls it
};
