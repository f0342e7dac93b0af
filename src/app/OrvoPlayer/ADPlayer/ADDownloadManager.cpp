#include "OrvoPlayer/ADPlayer/ADDownloadManager.h"
#include "BaseKit/Digest.h"
#include "BaseKit/Value.h"
#include "platform/Archive.h"
#include "platform/Clock.h"
#include "platform/Folders.h"
#include "platform/RunLoop.h"
#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>

static const QString partial = QStringLiteral(".part");

// The disk may take its time, to the very end of the program.
static SerialQueue &writer()
{
    static SerialQueue queue(QStringLiteral("ads"));
    return queue;
}

ADDownloadManager &ADDownloadManager::shareInstance()
{
    static ADDownloadManager shared;
    return shared;
}

ADDownloadManager::ADDownloadManager()
    : m_folder(Folders::library() + QStringLiteral("/ADDocuments/ADFile")),
      m_listPath(Folders::library() + QStringLiteral("/ADDocuments/ADCache.db"))
{
    QDir().mkpath(m_folder);
    m_files = Archive::readOrSetAside(m_listPath).toMap();
}

QString ADDownloadManager::fileNameOf(const QUrl &url)
{
    static const QRegularExpression plain("^[A-Za-z0-9]{1,8}$");
    const QString type = QFileInfo(url.path()).suffix();
    return md5StringFromString(url.toString(QUrl::FullyEncoded)) + (plain.match(type).hasMatch() ? u'.' + type : QString());
}

QString ADDownloadManager::filePath(const QString &fileName) const { return m_folder + u'/' + fileName; }
QString ADDownloadManager::partialFilePath(const QString &fileName) const { return filePath(fileName) + partial; }

QString ADDownloadManager::downloadFilePath(const QString &fileName)
{
    const QMutexLocker guard(&m_lock);
    const auto file = m_files.find(fileName);           // only what is listed becomes a path
    if (file == m_files.end())
        return {};
    const QString path = filePath(fileName);
    if (QFileInfo::exists(path)) {
        const qint64 played = integer(file->toMap().value(QStringLiteral("playCount")));
        *file = QVariantMap{{QStringLiteral("playCount"), played + 1}, {QStringLiteral("playTime"), Clock::now()}};
        save();
        return path;
    }
    m_files.erase(file);
    save();
    return {};
}

bool ADDownloadManager::finishFile(const QString &fileName)
{
    const QMutexLocker guard(&m_lock);
    QFile::remove(filePath(fileName));
    if (!QFile::rename(partialFilePath(fileName), filePath(fileName)))
        return false;
    m_files[fileName] = QVariantMap{{QStringLiteral("playCount"), 1}, {QStringLiteral("playTime"), Clock::now()}};
    save();
    return true;
}

void ADDownloadManager::removeErrorLocalFile(const QString &text)
{
    onGlobalQueue([=, this] {
        const QMutexLocker guard(&m_lock);
        for (const QString &name : m_files.keys()) {
            if (text.contains(name)) {
                m_files.remove(name);
                QFile::remove(filePath(name));
            }
        }
        save();
    });
}

void ADDownloadManager::removeUnusedFiles()
{
    constexpr double longAgo = 30 * 24 * 60 * 60;
    const QMutexLocker guard(&m_lock);
    const auto isUnused = [](const QVariantMap::iterator &file) {
        return number(file.value().toMap().value(QStringLiteral("playTime"))) < Clock::now() - longAgo;
    };
    if (m_files.removeIf(isUnused))
        save();
    for (const QString &name : QDir(m_folder).entryList(QDir::Files | QDir::Hidden))
        if (!m_files.contains(name))
            QFile::remove(filePath(name));
}

void ADDownloadManager::clear()
{
    const QMutexLocker guard(&m_lock);
    m_files.clear();
    for (const QString &name : QDir(m_folder).entryList(QDir::Files | QDir::Hidden))
        QFile::remove(filePath(name));
    writer().async([path = m_listPath] { QFile::remove(path); });
}

void ADDownloadManager::save() const
{
    writer().async([path = m_listPath, files = m_files] { Archive::write(path, files); });
}
