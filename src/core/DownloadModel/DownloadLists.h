#pragma once
#include "DownloadModel/FileModel.h"
#include "PlayRecords/LocalRecords.h"

// A list of downloads with its file in Documents. Read on any thread, changed on the main one.
class DownloadRecords : protected LocalRecords<FileModel>
{
public:
    using LocalRecords::count;
    using LocalRecords::objectAtIndex;
    using LocalRecords::objectAtKey;
    // Then nobody knows what was in its file.
    bool isUnread() const { return found() == Archive::Found::Unreadable || found() == Archive::Found::Damaged; }
    QList<FileModelPtr> array() const { return getObjectsByStartPos(0, count()); }     // a copy
    void removeAtIndex(int index);
    void clear();
    bool save();                                        // the newest 1000; the others go from memory, too

protected:
    using Signal = void (DownloadChanges::*)();
    DownloadRecords(const char *file, Order order, Signal signal) : LocalRecords(file, order), m_signal(signal) {}
    void addRecord(const FileModelPtr &record);         // in place of one with its key
    void removeRecord(const QString &key);
    void changed() const { emit (DownloadChanges::shared().*m_signal)(); }

private:
    const Signal m_signal;
};

// Downloads that run, wait, are paused or have failed; the oldest first.
class DownloadList : public DownloadRecords
{
public:
    static DownloadList &singleton();
    DownloadList();
    void addDownloadData(const FileModelPtr &record) { addRecord(record); }
    void removeDownloadData(const QString &key) { removeRecord(key); }
    bool isDownloadData(const QString &key) const { return contains(key); }
    FileModelPtr getDownloadingModel() const;           // the one that runs
};

// Finished downloads, the newest first; behind them the videos that lay in their folder without a record.
class FinishList : public DownloadRecords
{
public:
    static FinishList &singleton();
    FinishList();
    void addFinishData(const FileModelPtr &record) { addRecord(record); }
    void removeFinishData(const QString &key) { removeRecord(key); }
    bool isFinishData(const QString &key) const { return contains(key); }
    void replaceFinishData(const FileModelPtr &record); // where the one with its key stands

    FileModelPtr adoptedRecordOf(const QString &storedName) const;     // one that knows nothing but its file
    QString unusedKey() const;                          // for a record that belongs to no known video

private:
    void adoptVideos();
};
