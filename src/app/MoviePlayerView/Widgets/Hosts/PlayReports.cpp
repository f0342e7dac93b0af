#include "MoviePlayerView/Widgets/Hosts/PlayReports.h"
#include "BaseKit/Addresses.h"
#include "BaseKit/FailureRecord.h"
#include "OrvoPlayer/KXVideoPlayer.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "StatisticsModel/SourceStatisticsConn.h"
#include "platform/Url.h"

void PlayReports::postPlayQuality(const Quality &step, const char *kind, const QString &sourceId, const QString &cdnType,
                                  int definition)
{
    const QUrl address = urlFromText(step.url);
    OrvoStatisticsConn::buildPlayQualityWithDic({
        {"t", kind},
        {"s", step.event},
        {"f", step.status},
        {"e", step.code},
        {"si", sourceId},
        {"h", address.host()},
        {"l", pathAndQuery(address)},
        {"ex", step.ex},
        {"n", ""},
        {"a", cdnType},
        {"b", step.isOpening() ? QString() : QString::number(definition)},
        {"pt", step.isOpening() ? "" : "3"},
        {"z", qstrcmp(step.status, "0") == 0 ? "1" : step.level},
    });
}

QString PlayReports::failureText(const Error &error) { return "es=" + QStringList{error.domain, error.reason, error.description}.join('_'); }

QString PlayReports::stallCode(const Error &error)
{
    const bool isKnown = error.domain == "AVFoundationErrorDomain" || error.domain == urlErrorDomain;
    return QStringLiteral("%1.%2").arg(isKnown ? "9.0" : "99").arg(error.code);
}

bool PlayReports::isLoaded(int oldState, int newState)
{
    return oldState == KXVideoPlayer::ContentLoading
        && (newState == KXVideoPlayer::ContentPlaying || newState == KXVideoPlayer::ContentPaused);
}

void PlayReports::reportMissingSources() { publishRecordNotification("01.100004", "01.100004", false); }

void PlayReports::postPageView(const char *number, const QString &pageId, const QString &cid, const QString &plid)
{
    const QVariantMap page = OrvoStatisticsConn::getFromPage();
    if (text(page["fromPageNumber"]) != number || text(page["fromPageId"]) != pageId)
        SourceStatisticsConn::sharedInstance().setFromPageSourceWithDic(page);
    OrvoStatisticsConn::postPageViewStatisticsWithNumber(number, pageId, cid, plid, "1");
}
