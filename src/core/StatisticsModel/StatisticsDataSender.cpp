/*
 * Turns the arrival on a page into a page view that names both this page and the one before. The
 * current page lies in StatisticsMemoryCache under four "PageView." keys; the page to go back to
 * lies there as a map under the number of the page it was left for. Going back looks up that map
 * and posts its page like any other arrival, so the same comparison and storing apply.
 */
#include "StatisticsModel/StatisticsDataSender.h"
#include "BaseKit/DeviceInfo.h"
#include "BaseKit/Value.h"
#include "StatisticsModel/ReportFields.h"
#include "StatisticsModel/StatisticsMemoryCache.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/UserDefaults.h"

QVariantMap StatisticsDataSender::getCommDictionary()
{
    // The word goes into both "av" and "sv": system 9.3 on an iPad gives "ipad-9.30", where
    // ReportFields::system says "iphone" on either device.
    const QString device = DeviceInfo::getDeviceModel() == u"iPad" ? QStringLiteral("ipad") : QStringLiteral("iphone");
    return {
        {QStringLiteral("t"), ReportFields::time()},
        {QStringLiteral("guid"), text(UserDefaults::value(QStringLiteral("GUID")))},
        {QStringLiteral("gps"), QStringLiteral("")},
        {QStringLiteral("mf"), QStringLiteral("Apple")},
        {QStringLiteral("md"), DeviceInfo::getDeviceModel()},
        {QStringLiteral("av"), QStringLiteral("zoderi-%1-%2").arg(device, Bundle::shortVersion())},
        {QStringLiteral("sv"), device + QString::asprintf("-%.2f", Device::systemVersionNumber())},
        {QStringLiteral("did"), Device::installationId()},
        {QStringLiteral("nt"), ReportFields::network()},
        {QStringLiteral("tst"), 0},
        {QStringLiteral("ch"), QStringLiteral("appstore")},
        {QStringLiteral("act"), QStringLiteral("pvs")},
    };
}

namespace {
struct Page { QString number, id, cid, plid; };

// With the prefix "PageView." the number is read from "PageView.PageNumber". A missing key gives
// an empty text, so before the first page all four are empty. The names must match those that
// `entries` writes.
Page pageUnder(const QVariantMap &values, const QString &prefix)
{
    const auto read = [&](const char *name) { return values.value(prefix + QLatin1String(name)).toString(); };
    return {read("PageNumber"), read("PageId"), read("cid"), read("plid")};
}

QVariantMap entries(const Page &page, const QString &prefix)
{
    return {{prefix + QStringLiteral("PageNumber"), page.number},
            {prefix + QStringLiteral("PageId"), page.id},
            {prefix + QStringLiteral("cid"), page.cid},
            {prefix + QStringLiteral("plid"), page.plid}};
}

const QString currentPrefix = QStringLiteral("PageView."), back = QStringLiteral("Back.");
}

void StatisticsDataSender::postPageViewStatisticsNotification(const QString &pageNumber, const QString &pageId, const QString &cid,
                                                              const QString &plid, const QString &needback)
{
    const Page next{pageNumber, pageId, cid, plid};
    Page before;
    {
        YRSafeMutableDictionary &memory = StatisticsMemoryCache::defaultMemoryCache();
        // The guard spans reading, comparing and storing, so two threads can't both take the same
        // page for the one before.
        const std::lock_guard guard(memory);
        before = pageUnder(memory.copy(), currentPrefix);
        if (before.number == next.number && before.id == next.id && before.cid == next.cid && before.plid == next.plid)
            return;
        // Say 1.1 led to 1.3, and there only the page id changes: "1" leaves 1.3 pointing back to
        // 1.1, while "0" makes it point to 1.3 with the former id.
        if (needback == u"0" || (needback == u"1" && next.number != before.number))
            memory.setObject(entries(before, back), next.number);
        const QVariantMap values = entries(next, currentPrefix);
        for (auto [key, value] : values.asKeyValueRange())
            memory.setObject(value, key);
    }
    QVariantMap view = getCommDictionary();
    view.insert({{QStringLiteral("fpn"), before.number},
                 {QStringLiteral("fpid"), before.id},
                 {QStringLiteral("cpn"), next.number},
                 {QStringLiteral("cpid"), next.id},
                 {QStringLiteral("cid"), next.cid},
                 {QStringLiteral("plid"), next.plid}});
    // Published after the guard is released, so no handler runs under this lock.
    Bus::publish(QStringLiteral("StatisticsModelPageViewNotification"), view);
}

void StatisticsDataSender::postBackStatisticsNotification(const QString &pageNumber)
{
    const QVariant entry = StatisticsMemoryCache::objectForKey(pageNumber);
    // Nothing was kept for this page, so there is no way back and nothing is reported.
    if (entry.typeId() != QMetaType::QVariantMap)
        return;
    const Page page = pageUnder(entry.toMap(), back);
    // The null `needback` keeps nothing: going back from 1.3 to 1.1 leaves what 1.1 itself points
    // back to.
    postPageViewStatisticsNotification(page.number, page.id, page.cid, page.plid, {});
}

QVariantMap StatisticsDataSender::getFromPage()
{
    const Page page = pageUnder(StatisticsMemoryCache::defaultMemoryCache().copy(), currentPrefix);
    return {{QStringLiteral("fromPageNumber"), page.number}, {QStringLiteral("fromPageId"), page.id}};
}
