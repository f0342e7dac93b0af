#pragma once
#include "Http.h"
#include <deque>
#include <mutex>

// The latest requests, for GET /_log: a JSON object a line, oldest first.
class RequestLog
{
public:
    void add(const Request &request);
    void clear();
    QByteArray lines() const;

private:
    struct Entry
    {
        qint64 time;
        Request request;
    };
    static qint64 weight(const Request &request) { return 500 + request.query.size() + request.body.size(); }
    mutable std::mutex m_lock;
    std::deque<Entry> m_entries;
    qint64 m_weight = 0;
};
