#pragma once
#include "UIHelpper/BaseViewController.h"
#include "platform/Weak.h"

// The page that the panel lies in.
class CommentViewControllerDelegate : public Delegate
{
public:
    // Chosen: its "videoId" and what its list says of it.
    virtual void CommentViewCallBackAnthology(const QVariantMap & /*episode*/) {}
    virtual void CommentViewCallBackTabbar() {}
    virtual void CommentViewGestureBack() {}            // the viewer has dragged the page away
};

// What lies under the player: episodes and comments. Its place is empty so far.
class CommentViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
public:
    using BaseViewController::BaseViewController;
    Weak<CommentViewControllerDelegate> delegate;
    bool isDismissed = false;
    void setVideoID(qint64 videoID) { m_videoID = videoID; }
    bool getNextUrl() { return false; }                 // chooses the next episode, if there is one
private:
    qint64 m_videoID = 0;
};
