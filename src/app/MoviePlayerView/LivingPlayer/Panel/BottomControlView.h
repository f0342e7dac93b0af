#pragma once
#include "MoviePlayerView/LivingPlayer/Panel/LivePlayerTitleView.h"
#include "MoviePlayerView/Widgets/Pages/CommentViewControllerDelegate.h"
#include "MoviePlayerView/Widgets/Pages/PageDrag.h"

// What lies under an activity's picture in portrait. The viewer drags the page away by it.
class BottomControlView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(BottomControlView, LivePlayerTitleView *, topView)        // a new one with each information
    OWNS(PageDrag, pageDrag)
public:
    explicit BottomControlView(QObject *parent = nullptr);
    Weak<CommentViewControllerDelegate> delegate;

    void setLiveInfo(const std::shared_ptr<const PhoneLiveUrlObject> &info);
    void removeFromSuperview();                         // the page is being left; its looks stay until it has gone

private:
    std::shared_ptr<const PhoneLiveUrlObject> m_videoInfo = std::make_shared<PhoneLiveUrlObject>();
};
