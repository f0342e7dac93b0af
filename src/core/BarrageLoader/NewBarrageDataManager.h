#pragma once
#include "BarrageLoader/BarrageLoader.h"
#include <deque>
#include <optional>

// A bullet comment as it is shown.
struct NewBarrageData
{
    QString title, iconUrl;
    bool isSendedBySelf = false;
    QString barrageTime;
    qint64 isVip = 0, type = 0, userLevel = 0;
};

// The bullet comments of one camera: they wait in three lists by their sender's level until a view picks them. Main thread.
class NewBarrageDataManager : public QObject, public BarrageLoaderDelegate
{
public:
    NewBarrageDataManager(qint64 videoId, const QString &videoType, const QString &videoName, QObject *parent = nullptr);

    // The oldest of the highest list; with `remove`, every list loses its oldest. None when that one has no text.
    std::optional<NewBarrageData> barrageShouldToAdd(bool remove);
    // The view shows it: its echo is hidden for 20 s. So the view has to say, too, when nobody else will see it.
    void sendBarrageWithMessage(const QString &message, const Call &failed = {});
    bool isBarrageOverTime(const QString &time) const;
    void removeBarrageLoader();

    BarrageLoader *barrageLoader() const { return m_barrageLoader.get(); }
    using Level = std::deque<NewBarrageData>;           // the newest first
    const Level &levelArray(int level) const { return m_levels[level]; }        // 0 to 2

    void didReceiveMessage(BarrageLoader *, const QList<std::shared_ptr<BarrageLiveBody>> &bodies) override;
    void didWriteMessageSuccess(BarrageLoader *, const BarrageLiveWriteResponse &) override;
    void didWriteMessageFailed(BarrageLoader *, const Error &error) override;

private:
    void initBarrageLoader();
    void dealWithBarrageBody(const BarrageLiveBody &body);

    const QString m_videoId, m_videoType, m_videoName;
    std::array<Level, 3> m_levels;
    bool m_filterMine = false;
    std::unique_ptr<BarrageLoader> m_barrageLoader;
};
