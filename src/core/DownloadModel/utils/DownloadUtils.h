#pragma once
#include <QDateTime>
#include <QStringList>
#include <memory>

class FileModel;

// Folders lie below Documents and exist when their path is given out.
class DownloadUtils
{
public:
    static QString dateToString(const QDateTime &date); // "03-18 20:15:00"
    static QDateTime makeDate(const QString &text);
    static QString getTargetPathWithBasepath(const QString &base, const QString &sub);
    static QStringList getTargetFloderPathWithBasepath(const QString &base, const QStringList &subs);
    static QString getTempFolderPathWithBasepath(const QString &base);
    static QList<std::shared_ptr<FileModel>> getAllFinishFilesListWithPatharr(const QStringList &folders);
    static double getProgress(float totalSize, float currentSize);     // never quite 1
};

class YRCommUties
{
public:
    static bool nonWifiDownloadEnable();                // whether a download may be added on this network
};

inline const QString cellularDownloadsAreOff = QStringLiteral("当前未开启在3G/4G下离线缓存,请到“个人中心-设置-离线缓存设置”中开启。");
