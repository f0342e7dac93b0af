#include "RequestLog.h"
#include <QDateTime>
#include <QJsonDocument>
#include <QJsonObject>

static constexpr qint64 maximumWeight = 64 * 1024 * 1024;
static constexpr qsizetype maximumBody = 1024 * 1024;

void RequestLog::add(const Request &request)
{
    Entry entry{QDateTime::currentMSecsSinceEpoch(), request};
    entry.request.parameters.clear();
    entry.request.files.clear();
    entry.request.body.truncate(maximumBody);
    const std::lock_guard guard(m_lock);
    m_weight += weight(entry.request);
    m_entries.push_back(std::move(entry));
    while (m_weight > maximumWeight) {
        m_weight -= weight(m_entries.front().request);
        m_entries.pop_front();
    }
}

void RequestLog::clear()
{
    const std::lock_guard guard(m_lock);
    m_entries.clear();
    m_weight = 0;
}

QByteArray RequestLog::lines() const
{
    std::deque<Entry> entries;
    {
        const std::lock_guard guard(m_lock);
        entries = m_entries;
    }
    QByteArray lines;
    for (const auto &[time, request] : entries) {
        QJsonObject headers;
        for (const auto &[name, value] : request.headers)
            headers[QString::fromUtf8(name)] = QString::fromUtf8(value);
        lines += QJsonDocument(QJsonObject{
                                   {"time", QDateTime::fromMSecsSinceEpoch(time).toString(Qt::ISODateWithMs)},
                                   {"method", QString::fromUtf8(request.method)},
                                   {"path", QString::fromUtf8(request.path)},
                                   {"query", QString::fromUtf8(request.query)},
                                   {"headers", headers},
                                   {"body", QString::fromUtf8(request.body)},
                               })
                     .toJson(QJsonDocument::Compact)
            + '\n';
    }
    return lines;
}
