/*
 * For each of eleven words, times the bare request and then the same word typed into the search
 * page. Both run in one event loop, which `timed` enters and which the finishing side ends: the
 * delegate when the answer arrives, or the window when a frame is swapped. For the page, two flags
 * pass the news from inserted rows to a frame that begins and then to its swap.
 */
#include "FaceWindow.h"
#include "NewSearchViewController/NewSearchViewController.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include <QGuiApplication>
#include <cstdio>

// From a keystroke to its suggestions on screen, against the same request alone and one frame. No text comes twice,
// so none is in the reply cache.
class Bench : JsonHttpOperationDelegate
{
public:
    double requestAlone(const QString &text)
    {
        const OperationPtr operation = Search::buildAutocompleteOperation(text);
        operation->delegate = this;
        return timed([&] { operation->startOperation(); });
    }
    // `start` has to finish later, through events: ending the loop before `exec` has no effect,
    // and the wait would then run into the 30 s limit.
    double timed(const std::function<void()> &start)    // until `loop` is ended
    {
        QElapsedTimer clock;
        clock.start();
        start();
        QTimer limit;
        limit.callOnTimeout([] { qFatal("no suggestions came"); });
        limit.start(30000);
        loop.exec();
        return double(clock.nsecsElapsed()) / 1e6;
    }
    QEventLoop loop;
private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &, const QVariant &, const Error &) override { loop.quit(); }
};

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    TestHome home;
    TestService service;
    Bundle::setService(service.url());
    NewSearchViewController page;
    FaceWindow window(&page);
    page.beginAppearance(true, false);
    page.endAppearance();

    Bench bench;
    bool isShown = false;
    QObject::connect(page.tableView(), &QAbstractItemModel::rowsInserted, [&] { isShown = page.state() == NewSearchViewController::Suggesting; });
    bool isDrawn = false;                               // the next frame may begin before the render thread's word arrives
    // Takes the news over as a frame begins. The swap of a frame begun before the rows came finds
    // `isDrawn` false and doesn't end the timing.
    QObject::connect(&window, &QQuickWindow::afterAnimating, &page, [&] { isDrawn |= std::exchange(isShown, false); });
    QObject::connect(&window, &QQuickWindow::frameSwapped, &page, [&] { if (std::exchange(isDrawn, false)) bench.loop.quit(); });
    QList<double> ours, alone;
    for (const char *text : {"夜", "山", "林知夏", "电影", "周以南", "的", "江屿", "综艺", "韩砚", "白露行", "许青禾"}) {
        QTest::qWait(300);
        // The added mark makes this a different text, so its reply can't serve the typed one from
        // the cache.
        alone << bench.requestAlone(text + QString("?"));
        ours << bench.timed([&] { page.searchBar->field->edit(text); });
    }
    std::ranges::sort(ours);
    std::ranges::sort(alone);
    const double own = ours[ours.size() / 2], peer = alone[alone.size() / 2] + 1000. / 60;
    std::printf("keystroke to suggestions, peer: the request and a frame (ms)\t%.1f\t%.1f\t%.2f\n", own, peer, own / peer);
}
