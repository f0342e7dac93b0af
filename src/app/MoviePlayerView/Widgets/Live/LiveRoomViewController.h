#pragma once
#include "MoviePlayerView/Widgets/Live/LiveHostView.h"
#include "MoviePlayerView/Widgets/Pages/MoviePlayerViewController.h"

// The page of something live. Its delayed calls and observers end with `clean`.
class LiveRoomViewController : public MoviePlayerViewController
{
    Q_OBJECT
public:
    explicit LiveRoomViewController(const QVariantMap &parameters = {}, QObject *parent = nullptr);
    qint64 videoID = 0;                                 // of the activity or the room
    QVariantMap paramsDic;
    void viewDidLoad() override;

protected:
    void takeParameters(const QVariantMap &parameters);
    virtual void refreshUI() = 0;                       // someone has signed in: the source is asked for again
    void cancelRefresh();                               // a load that begins now has the new rights already
    void cleanPage() override;
};
