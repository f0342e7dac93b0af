#pragma once
#include "Http.h"
#include <QJsonObject>
#include <map>
#include <shared_mutex>

// What POST /_set switches on. Its body maps a path to what goes wrong there; a path ending in "*" stands for all
// that begin so, null puts one right again, and an empty object all of them:
//
//   {"/v1/media":           {"status": 500},                              an HTTP status
//    "/v1/video/*":         {"delay": 2000},                              answer so many milliseconds late
//    "/v1/channel/getList": {"drop": true},                               close the connection
//    "/v1/search/top":      {"stall": 100},                               fall silent after so many bytes
//    "/media/*":            {"rate": 20000},                              bytes a second, for all slowed answers together
//    "/media/201/*":        {"cut": 100},                                 close the connection after so many bytes
//    "/media/202/*":        {"size": 100},                                a file of so many bytes
//    "/media/203/*":        {"changed": true, "ranges": false},           another version of it; ranges are ignored
//    "/media/204/*":        {"length": false, "version": false},          no Content-Length, no ETag
//    "/media/205/*":        {"contentRange": "bytes 0-9"},                status 206 with this Content-Range
//    "/v1/filter":          {"body": "html"},                             or "half" a JSON, "huge", "empty", any text
//    "/v1/mobile/getConfig": {"values": {"data.feedback.switcher": 1}},   other values of the answer; null removes one
//    "127.0.0.2":           {"drop": true}}                               a dead media node
//
// "times": 2 beside them ends a fault after two requests.
class Faults
{
public:
    void set(const QJsonObject &faults);
    bool isEmpty() const { return m_none; }
    // The request's faults, each used up once.
    QList<QJsonObject> met(const Request &request);
    // Before the call runs: what the request gets in its place, if anything.
    static std::optional<Response> inPlace(const QJsonObject &fault);
    static void applyTo(Response &response, const QJsonObject &fault);

private:
    std::mutex m_lock;
    std::map<QString, QJsonObject> m_faults;
    std::atomic<bool> m_none = true;
};
