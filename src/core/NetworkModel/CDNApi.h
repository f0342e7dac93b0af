#pragma once
#include <QVariantMap>

// The address of a video's source only names a dispatcher; asked, it answers with the address on the node that is to
// serve the stream. The dispatch calls and the two checks block their thread until the exchange ended.
class CDNApi
{
public:
    // The stream's address, or an error code. Every code begins with "20" or "22". In a known outage nobody's answer
    // leads to no further failure record.
    static QString getUrl(const QString &url, const QString &videoId = {}, const QString &videoName = {}, bool isDownload = false,
                          bool isOutageKnown = false);
    // Such a code when no dispatcher has answered, but nobody or somebody else.
    static bool isWithoutAnswer(const QString &errorCode);
    // The whole reply of the dispatcher, or {"errorCode", "url", "errorDetail"}. Nothing without an address.
    static QVariantMap getCDNDic(const QString &url, const QString &videoId, const QString &videoName, bool isDownload);
    // The same for live activities, whose reply has the service's envelope: its "data".
    static QVariantMap getCDNUrl(const QString &url, const QString &videoId, const QString &videoName, bool isDownload);

    static int statusOf(const QString &url);            // of a film's first bytes; 0: nobody has answered
    static bool isFilm(const QString &url, QString *host = nullptr);   // it is there, and no message in its place; `host` served it
    static QString redirectionOf(const QString &url);   // where it leads; itself when nowhere else
    static bool isValidUrl(const QString &url);
    static QString getCDNIP(const QString &url);        // the host, for reports

    static void saveCDNTimeout(const QVariant &seconds);        // 5 to 60, else 30
    static void savePlayerTimeout(const QVariant &seconds);     // from 15, else 45
    static double getPlayerTimeout();

    // {"switcher", "url", "keyword"}: the network counts as connected when the page holds the word.
    static void setNetSnifferDic(const QVariantMap &settings);
    static bool isNetConnect();
};
