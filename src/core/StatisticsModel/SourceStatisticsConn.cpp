/*
 * Keeps one shared note of a video's origin, with fallbacks for sources that nobody has set yet.
 */
#include "StatisticsModel/SourceStatisticsConn.h"

SourceStatisticsConn &SourceStatisticsConn::sharedInstance()
{
    static SourceStatisticsConn one;
    return one;
}

// The fallback replaces an empty map as a whole; nothing is merged, so a source set with one key
// comes back with just that key.
static QVariantMap orElse(const QVariantMap &source, const QVariantMap &otherwise) { return source.isEmpty() ? otherwise : source; }

QVariantMap SourceStatisticsConn::getPVSource() const { return orElse(m_pvSource, {{"PS7", "11"}}); }
QVariantMap SourceStatisticsConn::getVVSource() const { return orElse(m_vvSource, {{"VS7", "11"}}); }
QVariantMap SourceStatisticsConn::getFromPageSource() const { return orElse(m_fromPage, {{"fromPageNumber", ""}, {"fromPageId", ""}}); }

void SourceStatisticsConn::reSetAutoPlayPar()
{
    autoPlayCount = 0;
    reportStr = QStringLiteral("");
    isAutoPlayNext = false;
}
