/*
 * Measures a cached reply on its way to the caller, and whether the heap grows over thousands of
 * calls. Both parts start calls of the same kind and wait on a delegate that counts answers while
 * the event loop runs. The first prepares the cache anew in each round and times a plain read and
 * parse beside it; the second compares one running process early and late.
 */
#include "NetworkModel/JsonDataCache.h"
#include "NetworkModel/ServiceCall.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <algorithm>
#include <cstdio>

// Counts failures as well as replies. `waitFor` takes the total since construction, not a number
// of further answers.
struct Answers : JsonHttpOperationDelegate
{
    int count = 0;
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &, const QVariant &, const Error &) override { ++count; }
    void waitFor(int wanted)
    {
        while (count < wanted)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
    }
};

static double milliseconds(const QElapsedTimer &timer) { return double(timer.nsecsElapsed()) / 1e6; }

static double median(QList<double> times)
{
    std::sort(times.begin(), times.end());
    return times[times.size() / 2];
}

// From `startOperation` to the delegate, the kept copy read from its file; against reading and parsing the JSON itself.
static void keptReply(const QString &folder)
{
    QJsonArray items;
    for (int i = 0; i < 300; ++i)
        items << QJsonObject{{"videoId", i}, {"name", QStringLiteral("晚间新闻 第%1期").arg(i)}, {"desc", QString(180, 'd')},
                             {"image", QStringLiteral("http://img.example.com/%1.jpg").arg(i)}, {"tag", "更新至12集"}, {"time", 2400}};
    const QByteArray json = QJsonDocument(QJsonObject{{"err_code", 200}, {"data", items}}).toJson(QJsonDocument::Compact);
    QFile file(folder + "/reply.json");
    if (!file.open(QIODevice::ReadWrite) || file.write(json) != json.size() || !file.flush())
        std::exit(1);

    const auto reply = JsonData::restObjectMapping().processObject(QJsonDocument::fromJson(json).object());
    QList<double> hits, parses;
    for (int i = 0; i < 21; ++i) {
        Answers answers;
        const OperationPtr call = serviceCall<JsonData>("media", {}, ReplyCache::On);
        call->delegate = &answers;
        // The copy is stored under this call's own key, so the call has to exist before the cache
        // can be filled for it.
        JsonDataCache::singleton().saveData(objectOf(reply), call->key);
        // Without this the reply could come from memory, and the file would not be read.
        JsonDataCache::singleton().clearMemory();
        QElapsedTimer timer;
        timer.start();
        call->startOperation();
        answers.waitFor(1);
        hits << milliseconds(timer);
        // The call may still be at work after its first answer; `answers` ends with this round and
        // must not be reached later.
        call->delegate = nullptr;
        call->cancel();
        timer.start();
        file.seek(0);
        QJsonDocument::fromJson(file.readAll());
        parses << milliseconds(timer);
    }
    std::printf("kept reply of %lld KB to its caller (ms)\t%.2f\t%.2f\t%.2f\n", json.size() / 1024, median(hits), median(parses),
                median(hits) / median(parses));
}

static void memory()
{
    Answers answers;
    const auto call = [&](int total) {
        while (answers.count < total) {
            // Batches of 20, each answered before the next starts, so no more than 20 calls are
            // open at once. The last batch is cut to end exactly at `total`.
            const int wanted = std::min(total, answers.count + 20);
            for (int i = answers.count; i < wanted; ++i) {
                const OperationPtr one = serviceCall<JsonData>("user.getUserInfo", {}, ReplyCache::Off);
                one->delegate = &answers;
                one->startOperation();
            }
            answers.waitFor(wanted);
        }
        return double(Device::usedHeap()) / 1048576;
    };
    // The count carries on: the second call adds 9,900 to the first 100. What is set up once is
    // mostly in the early figure already, so a ratio near 1 means that calls leave little behind,
    // and a leak in each would raise it.
    const double early = call(100), late = call(10000);
    std::printf("heap after 10000 calls, after 100 (MB)\t%.2f\t%.2f\t%.2f\n", late, early, late / early);
}

int main(int argc, char **argv)
{
    QCoreApplication app(argc, argv);
    TestHome home;
    TestService service;
    Bundle::setService(service.url());
    QTemporaryDir folder;
    keptReply(folder.path());
    memory();
}
