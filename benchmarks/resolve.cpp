/*
 * Sends the application's own requests through a chain in which each step needs the answer before
 * it, then lets one `curl` process fetch the same addresses. The first two answers reach a
 * delegate through the event loop, and the third is the return value of a call. `ours` leaves the
 * addresses in `asked` for `curls` to read. A lookup without a valid answer or stream ends the
 * program, so it can't enter a median.
 */
#include "NetworkModel/CDNApi.h"
#include "ServiceApi/Videos.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include <QCoreApplication>
#include <QElapsedTimer>
#include <algorithm>
#include <cstdio>

// From a video's id to an address that plays: its information, its sources and the dispatcher, one after the other,
// each answered after 20 ms; against `curl` asking for the same three.
static constexpr int rounds = 15;

struct Answer : JsonHttpOperationDelegate
{
    std::shared_ptr<JsonData> reply;
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &, const QVariant &object, const Error &error) override
    {
        reply = record<JsonData>(object);
        if (!reply || !reply->isValid())
            qFatal("no answer: %s", qPrintable(error.description));
    }
    void wait()
    {
        while (!reply)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
};

static QStringList asked;                               // the three addresses

static double ours()
{
    QElapsedTimer clock;
    clock.start();
    // Declared before the operations that point to them as delegates, so they are destroyed after
    // these handles.
    Answer information, sources;
    const OperationPtr first = PhoneVideoUrlOperation::getVideoInfo(201001);
    first->delegate = &information;
    first->startOperation();
    information.wait();
    const qint64 id = integer(record<PhoneVideoInfo>(information.reply->data)->videoId);
    const OperationPtr second = PhoneVideoSourceOperation::getSourceWithVideoId(id, QStringLiteral("device"));
    second->delegate = &sources;
    second->startOperation();
    sources.wait();
    const auto video = record<VideoAuthentication>(sources.reply->data);
    const QString dispatcher = text(video->videoDomains.toList().value(0)) + text(video->videoSources.all().value(0)->url);
    const QVariantMap stream = CDNApi::getCDNDic(dispatcher, text(video->videoId), text(video->videoName), false);
    const double time = double(clock.nsecsElapsed()) / 1e6;
    if (text(stream.value(QStringLiteral("info"))).isEmpty())
        qFatal("no stream");
    // Noted after the time is taken. The encoded form keeps the request addresses valid as
    // arguments for `curl`.
    asked = {first->request.url.toString(QUrl::FullyEncoded), second->request.url.toString(QUrl::FullyEncoded), dispatcher};
    return time;
}

static double curls()
{
    QProcess curl;
    // Each transfer writes its seconds as a line to the error output, which `--silent` keeps free
    // of progress; the bodies go to `/dev/null`.
    QStringList arguments{"--silent", "--write-out", "%{stderr}%{time_total}\n"};
    for (const QString &address : asked)
        arguments << "--output" << "/dev/null" << address;
    curl.start("curl", arguments);
    curl.waitForFinished();
    double seconds = 0;
    // The empty piece behind the last line break counts as 0. Three lines of 0.021 give 63 ms,
    // without the time to start the process.
    for (const QByteArray &line : curl.readAllStandardError().split('\n'))
        seconds += line.toDouble();
    return seconds * 1000;
}

static double median(double (*measure)())
{
    QList<double> times;
    for (int i = 0; i < rounds; ++i)
        times << measure();
    std::sort(times.begin(), times.end());
    return times[rounds / 2];
}

int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    TestHome home;
    TestService service;
    Bundle::setService(service.url());
    const QJsonObject late{{"delay", 20}};
    service.set({{"/v1/video/getVideoInfo", late}, {"/v6/video/getSource", late}, {"/dispatch/*", late}});
    // `ours` has to run first, as `curls` would otherwise find no addresses. Both medians contain
    // the three delays, at least 60 ms, so the ratio understates the difference in work.
    const double own = median(ours), peer = median(curls);
    std::printf("video id to stream address, 3 answers (ms, peer: curl)\t%.1f\t%.1f\t%.2f\n", own, peer, peer > 0 ? own / peer : 0);
}
