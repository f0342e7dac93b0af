/*
 * Turns each finished or failed request that the observer hears of into an "HRC" event in the
 * queue of StatisticsModel. The constructor sets the paths and both blocks, which pass their times
 * to store().
 */
#include "StatisticsModel/TimeConsumingStatistics.h"
#include "StatisticsModel/StatisticsModel.h"
#include "platform/RunLoop.h"
#include <cmath>

static void store(const HttpRequest &request, double startTime, double milliseconds)
{
    // Observers must not hold up the transfers, and the configuration is the main thread's.
    onMainThread([=, url = request.url.toString(QUrl::FullyEncoded)] {
        // Asked when the task runs, so a request that ends after recording was turned off is not
        // stored.
        if (StatisticsModel::sharedModel()->recordsDurations())
            StatisticsModel::addEvent(QStringLiteral("HRC"), {{QStringLiteral("addtime"), qint64(startTime)},
                                                              {QStringLiteral("usetime"), qint64(milliseconds)},
                                                              {QStringLiteral("url"), url}});
    });
}

TimeConsumingStatistics::TimeConsumingStatistics()
{
    observerPaths = QStringList{QStringLiteral("/v5/video/getSource"), QStringLiteral("/v6/video/getSource")};
    completedBlock = [](const HttpRequest &request, double startTime, double duration) {
        // Both values are rounded up: 0.2504 seconds are stored as 251 milliseconds.
        store(request, std::ceil(startTime), std::ceil(duration * 1000));
    };
    failedBlock = [](const HttpRequest &request, const Error &, double startTime, double duration) {
        store(request, startTime, std::floor(duration) * 1000);
    };
}
