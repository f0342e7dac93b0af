#pragma once
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorAudienceView.h"

// The audience in portrait, without its comments.
class AnchorBarrageSmallView : public AnchorAudienceView
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit AnchorBarrageSmallView(const AnchorRoom &room = {}, QObject *parent = nullptr)
        : AnchorAudienceView(room, AnchorVoteAnimationView::OwnHeart, parent)
    {
    }
};
