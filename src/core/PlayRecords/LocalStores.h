#pragma once
#include "PlayRecords/LocalRecords.h"

// The viewer's history on this device, whoever is signed in. The application saves all three whenever it
// enters the background.

class ZodeRIPlayRecords : public LocalRecords<UserPlayRecordVideo>
{
public:
    ZodeRIPlayRecords();
    static ZodeRIPlayRecords &singleton();
    void addRecord(const Record &record) { add(record, IsReplaced); }  // becomes the newest
    void removeRecord(const QString &key) { removeObjectForKey(key); }
    bool isRecorded(const QString &key) const { return contains(key); }
};

class ZodeRIMyFavorites : public LocalRecords<UserFavoritesData>
{
public:
    ZodeRIMyFavorites();
    static ZodeRIMyFavorites &singleton();
    void addFavorite(const Record &record) { add(record, Stays); }
    void removeFavorite(const QString &key) { removeObjectForKey(key); }
    bool isFavorited(const QString &key) const { return contains(key); }
    // Stored at once, as the program may end at any time. False, as on a full disk: all is as it was.
    bool keep(const Record &video, bool isFavorite);
};

// Where each video goes on. For one thread.
class ZodeRIWatchedStartTimes
{
public:
    ZodeRIWatchedStartTimes();
    static ZodeRIWatchedStartTimes &singleton();
    void setWatched(const QVariant &videoId, double startTime);        // seconds; saves at once
    double startTimeForVideoId(const QVariant &videoId) const;         // 0 when there is none
    bool save();
private:
    const QString m_filePath;
    QList<std::pair<QString, double>> m_watcheds;       // in the order of writing
};
