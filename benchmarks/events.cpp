#include "StatisticsModel/StatisticsModel.h"
#include "TestService.h"
#include "platform/Folders.h"
#include <QCoreApplication>
#include <QElapsedTimer>
#include <QJsonDocument>
#include <algorithm>
#include <cstdio>
#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

struct Times
{
    double total = 0, longest = 0;                      // milliseconds
};

// How long this thread has been ready to run while others had the processors, in milliseconds: that is the machine's load.
static double queued()
{
    static const int file = open("/proc/thread-self/schedstat", O_RDONLY);
    char text[64] = {};
    unsigned long long ran = 0, waited = 0;
    if (pread(file, text, sizeof text - 1, 0) > 0)
        sscanf(text, "%llu %llu", &ran, &waited);
    return double(waited) / 1e6;
}

static Times measure(const std::function<void(int)> &store)
{
    Times times;
    for (int i = 0; i < 10000; ++i) {
        const double before = queued();
        QElapsedTimer timer;
        timer.start();
        store(i);
        const double passed = double(timer.nsecsElapsed()) / 1e6 - (queued() - before);
        times.total += passed;
        times.longest = std::max(times.longest, passed);
    }
    return times;
}

// Storing 10,000 events of plays on the main thread, against SQLite's own calls with a statement prepared once.
int main(int argc, char **argv)
{
    QCoreApplication application(argc, argv);
    const TestHome home;
    StatisticsLocalCache::open();                       // as the engine does at start, on another thread
    QVariantMap play;
    for (const char *field : {"time", "guid", "gps", "mf", "mod", "aver", "sver", "uuid", "did", "net", "isdebug", "ch", "bid", "suuid",
                              "url", "vid", "sovid", "cid", "pver", "purl", "ap", "pt", "pay", "lid", "def", "istry", "isrc", "cdnip",
                              "rcsrc", "plid", "soplid", "tid", "ref", "sid", "td", "ra", "act", "ct", "et", "idx", "fpn", "fpid"})
        play.insert(field, "20160321180459");
    const Times ours = measure([&](int i) {
        play["vid"] = i;
        if (!StatisticsModel::addEvent("APLAY", play))
            std::exit(1);
    });

    sqlite3 *database = nullptr;
    sqlite3_stmt *insert = nullptr;
    sqlite3_open((Folders::library() + "/plain.sqlite").toUtf8(), &database);
    sqlite3_exec(database, "PRAGMA journal_mode=WAL; PRAGMA synchronous=OFF; CREATE TABLE events (primaryKey INTEGER PRIMARY KEY "
                           "AUTOINCREMENT NOT NULL, event TEXT, attributes TEXT, timestamp INTEGER)", nullptr, nullptr, nullptr);
    sqlite3_prepare_v2(database, "INSERT INTO events (event, attributes, timestamp) VALUES ('APLAY', ?, 1)", -1, &insert, nullptr);
    const Times plain = measure([&](int i) {
        play["vid"] = i;
        const QByteArray json = QJsonDocument::fromVariant(play).toJson(QJsonDocument::Compact);
        sqlite3_bind_text(insert, 1, json, int(json.size()), SQLITE_TRANSIENT);
        if (sqlite3_step(insert) != SQLITE_DONE)
            std::exit(1);
        sqlite3_reset(insert);
    });
    sqlite3_finalize(insert);
    sqlite3_close(database);

    printf("store 10,000 events, ms (SQLite alone)\t%.0f\t%.0f\t%.2f\n", ours.total, plain.total, ours.total / plain.total);
    printf("longest hold of the main thread meanwhile, ms\t%.2f\t%.2f\t%.2f\n", ours.longest, plain.longest, ours.longest / plain.longest);
}
