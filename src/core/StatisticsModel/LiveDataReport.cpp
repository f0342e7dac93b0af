/*
 * Turns seconds of playback and stalls into reports for
 * OrvoStatisticsConn::buildPlayCatonWithDic(), with two counters that start over together.
 */
#include "StatisticsModel/LiveDataReport.h"
#include "BaseKit/Addresses.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "platform/Url.h"

void LiveDataReport::resetCatonReport() { m_bufferHeartbeat = m_bufferCount = 0; }

void LiveDataReport::bufferHeartbeatIncrement()
{
    if (++m_bufferHeartbeat != 300 || isPostError)
        return;
    // Posted before the reset, since the report reads m_bufferCount. After four stalls it sends
    // "f" = "4"; the next stall then counts as the first again and is posted at once as type "0".
    postPlayCatonWithType(QStringLiteral("1"));
    resetCatonReport();
}

void LiveDataReport::bufferCountIncrement()
{
    if (++m_bufferCount == 1)
        postPlayCatonWithType(QStringLiteral("0"));
}

void LiveDataReport::postPlayCatonWithType(const QString &type, const QString &error, const QString &ex) const
{
    const QUrl url = urlFromText(currentVideoUrl);
    OrvoStatisticsConn::buildPlayCatonWithDic({
        {"t", "1"},
        {"h", url.host()},
        {"l", pathAndQuery(url)},
        {"b", QString::number(defineType)},
        {"ex", ex},
        {"r", type},
        {"o", ""},
        {"e", error},
        {"f", QString::number(m_bufferCount)},
    });
}
