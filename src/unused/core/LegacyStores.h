/*
 * Offers a plain list of watched episodes and two record stores with the same operations, which
 * differ in their file.
 */
#pragma once
#include "PlayRecords/LocalRecords.h"

// Stores of earlier releases, for the files they left. Nothing fills them today.

class ZodeRIWathedSerieEpsions                          // episodes watched
{
public:
    ZodeRIWathedSerieEpsions();
    static ZodeRIWathedSerieEpsions &singleton();
    void addWatched(const QString &episode);
    bool isWatched(const QString &episode) const { return m_watcheds.contains(episode); }
    // An episode added since the last call is lost if this isn't called.
    bool save();
private:
    // Must stay above m_watcheds: members are initialised in this order, and the list is read from
    // this path.
    const QString m_filePath;
    QStringList m_watcheds;                             // each once, oldest first
};

class PadDownloading : public LocalRecords<DynamicCodingJsonData>      // the tablet's downloads
{
public:
    PadDownloading();
    static PadDownloading &singleton();
    void addObject(const RecordPtr &record) { add(record, Stays); }
    void removeObject(const QString &key) { removeObjectForKey(key); }
    bool isObject(const QString &key) const { return contains(key); }
    QList<RecordPtr> arrayObject() const { return getObjectsByStartPos(0, count()); }
    void setArrayObject(const QList<RecordPtr> &records);
protected:
    using LocalRecords::LocalRecords;
};

class PadDownloaded : public PadDownloading
{
public:
    PadDownloaded();
    // Hides the base's function; without it, PadDownloaded::singleton() would return the store of
    // PadDownloading.
    static PadDownloaded &singleton();
};
