#include "MoviePlayerView/LivingPlayer/Panel/BottomControlView.h"

BottomControlView::BottomControlView(QObject *parent) : QObject(parent)
{
    topView = new LivePlayerTitleView(this);
    connect(pageDrag, &PageDrag::draggedAway, this, [this] {
        if (delegate)
            delegate->CommentViewGestureBack();
    });
}

void BottomControlView::setLiveInfo(const std::shared_ptr<const PhoneLiveUrlObject> &info)
{
    m_videoInfo = info;
    replaceView(topView, new LivePlayerTitleView(this));
    topView->configCameraBtn(info->cameraButton.get(), info->cameraList.all());
    topView->setInteractions(info->hudong.all());
}

void BottomControlView::removeFromSuperview()
{
    delegate = nullptr;
    topView->closeActivityWeb();
}

#include "moc_BottomControlView.cpp"
