#pragma once
#include "platform/Weak.h"
#include <QVariantMap>

// The page that the panel under a player lies in.
class CommentViewControllerDelegate : public Delegate
{
public:
    // Chosen: its "videoId" and what its list says of it.
    virtual void CommentViewCallBackAnthology(const QVariantMap & /*episode*/) {}
    virtual void CommentViewCallBackTabbar() {}
    virtual void CommentViewGestureBack() {}            // the viewer has dragged the page away
    virtual void changeViewCallBack(const QVariantMap & /*parameters*/) {}      // another live room
    virtual void setVotesNum(int /*votes*/) {}          // that the viewer has left in an anchor's room
};
