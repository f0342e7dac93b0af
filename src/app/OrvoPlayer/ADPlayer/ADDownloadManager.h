#pragma once
#include <QMutex>
#include <QString>
#include <QUrl>
#include <QVariantMap>

// The films of ads on disk and the list of them, "ADCache.db", both below Library/ADDocuments. Any thread.
class ADDownloadManager
{
public:
    static ADDownloadManager &shareInstance();

    // What an ad's film is called here. Two ads may end in the same "film.mp4", so the whole address counts.
    static QString fileNameOf(const QUrl &url);

    QString downloadFilePath(const QString &fileName);  // of a finished one, which counts as played once more; else empty
    void removeErrorLocalFile(const QString &text);     // every film that the text names, in the background

    QString filePath(const QString &fileName) const;
    QString partialFilePath(const QString &fileName) const;    // where one is written to until it is finished
    bool finishFile(const QString &fileName);                  // lists it
    void removeUnusedFiles();                           // not listed, or not played for a month
    void clear();

private:
    ADDownloadManager();
    void save() const;                                  // in the background
    const QString m_folder, m_listPath;
    mutable QMutex m_lock;
    QVariantMap m_files;                                // by name: "playCount", "playTime"
};
