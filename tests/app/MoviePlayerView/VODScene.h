#pragma once
#include "../OrvoPlayer/FakeMedia.h"
#include "MoviePlayerView/VODPlayer/VODView/VODView.h"
#include <QtTest>

// A player and its page, without a window.
struct VODScene
{
    struct Page : VHPlayerViewDelegate
    {
        void playerControlEvent(int event, const QString &info, bool external) override
        {
            asked << QString("%1 %2 %3").arg(event).arg(info).arg(external).simplified();
        }
        bool hasNextVideoUrl() override
        {
            if (next)
                next();
            return bool(next);
        }
        QStringList asked;
        std::function<void()> next;
    };

    VODScene() { view.delegate = &page; }
    ~VODScene() { view.exitClear(); }
    static FakeMedia *media() { return FakeMedia::current; }

    // Until the film could play.
    bool open(qint64 video)
    {
        const QPointer before(media());
        view.setVideoID(QString::number(video));
        return waitForMedia(before);
    }
    bool waitForMedia(const QPointer<FakeMedia> &before = {})
    {
        if (!QTest::qWaitFor([&] { return media() && media() != before; }, 10000))
            return false;
        media()->listener->mediaDidLoad();
        if (media()->seeks)
            media()->listener->mediaDidSeek();
        return true;
    }
    void watch(int from, int to)
    {
        for (int second = from; second <= to; ++second)
            media()->playTo(second + 0.1);
    }
    int state() const { return view.videoPlayer->state(); }

    Page page;
    VODView view{new VODPlayerView, new KXADView};
    SmallControlView &small = *view.wVideoView->smallControlPlayView;
    LargeControlView &large = *view.wVideoView->largeControlPlayView;
};
