#pragma once
#include "MoviePlayerView/Barrage/BarrageScrollView.h"
#include "MoviePlayerView/Barrage/LivePlayerInputView.h"
#include "MoviePlayerView/LivingPlayer/Panel/LivePlayerTitleView.h"
#include "MoviePlayerView/Widgets/Pages/CommentViewControllerDelegate.h"
#include "MoviePlayerView/Widgets/Pages/PageDrag.h"

// What lies under an activity's picture in portrait. The viewer drags the page away by it.
class BottomControlView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(BottomControlView, LivePlayerTitleView *, topView)        // a new one with each information
    SHOWS(BottomControlView, BarrageScrollView *, barrageScrollView)        // from the first manager on
    OWNS(LivePlayerInputView, inputView)
    OWNS(PageDrag, pageDrag)
public:
    explicit BottomControlView(QObject *parent = nullptr);
    Weak<CommentViewControllerDelegate> delegate;
    std::function<bool()> isPlayerFullScreen;           // a turn is announced also when it is refused

    void setLiveInfo(const std::shared_ptr<const PhoneLiveUrlObject> &info);
    void setDataAndBarrage(NewBarrageDataManager *barrageDataManager);
    void removeFromSuperview();                         // the page is being left; its looks stay until it has gone

private:
    void onRotateNotification();
    void speakerBtnDidClicked();
    std::shared_ptr<const PhoneLiveUrlObject> m_videoInfo = std::make_shared<PhoneLiveUrlObject>();
};
