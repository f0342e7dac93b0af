#include "MainView/LaunchAd/LaunchADDataManager.h"
#include "StatisticsModel/ADStatistics.h"
#include "UIHelpper/Pictures/ImageDownloader.h"
#include "platform/UserDefaults.h"

static const QString launchPicturesKey = QStringLiteral("zoderi.phone.launch.arr");

static QVariantList storedLaunchPictures()
{
    return Archive::value(UserDefaults::value(launchPicturesKey).toByteArray()).value_or(QVariant()).toList();
}

LaunchADDataManager &LaunchADDataManager::shareInstance()
{
    static LaunchADDataManager shared;
    return shared;
}

LaunchADDataManager::LaunchADDataManager() : m_launchArr(storedLaunchPictures()) {}

void LaunchADDataManager::saveLaucnADData(const QVariantMap &dictionary)
{
    dataDictionary = dictionary;
    for (const QVariant &entry : dictionary["backup_url"].toList() + QVariantList{dictionary["url"]})
        if (const QString url = text(entry); !url.isEmpty() && !isContainLocalURLString(url))
            saveImageFile(url, dictionary["impression"]);
}

void LaunchADDataManager::saveImageFile(const QString &url, const QVariant &impression)
{
    const QString escaped = ImageDownloader::escaped(url);
    ImageDownloader::download(escaped, [=, this](const QImage &image, const Error &error) {
        if (image.isNull() || error)
            postADExceptionWithErrorCode(QStringLiteral("51.100010"), error.description, escaped, impression);
        else
            remember(url);
    });
}

void LaunchADDataManager::remember(const QString &url)
{
    while (m_launchArr.size() >= 10)
        m_launchArr.removeFirst();
    m_launchArr << QVariantMap{{"url", url}};
    if (const auto launchData = Archive::bytes(m_launchArr)) {
        UserDefaults::set(launchPicturesKey, *launchData);
        UserDefaults::synchronize();
    }
}

bool LaunchADDataManager::isContainLocalURLString(const QString &url)
{
    return std::ranges::any_of(storedLaunchPictures(), [&](const QVariant &entry) { return entry.toMap().value("url") == url; });
}

void LaunchADDataManager::clearAdData()
{
    UserDefaults::remove(launchPicturesKey);
    UserDefaults::synchronize();
}

void LaunchADDataManager::postADEvent(const QString &event, const QVariant &impression)
{
    const auto report = std::make_shared<ADEventStatisticsData>();
    report->b = position;
    report->e = event;
    report->o = QStringLiteral("1");
    report->setAdListWithArray(impression);
    postADMonitorRecord(report);
}

void LaunchADDataManager::postADExceptionWithErrorCode(const QString &code, const QString &errorMessage, const QString &url,
                                                       const QVariant &impression)
{
    const auto report = std::make_shared<ADExceptionStatisticsData>();
    report->b = position;
    report->url = url;
    report->code = code;
    report->errorMsg = errorMessage;
    report->setAdListWithArray(impression);
    postADMonitorRecord(report);
}
