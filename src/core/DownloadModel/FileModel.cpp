#include "DownloadModel/FileModel.h"
#include "DownloadModel/utils/DownloadUtils.h"

static const QStringList underscoredFields{"selectIndex", "typeId", "selectName"};

FileModel::FileModel()
{
    for (QVariant *no : {&isFirstReceived, &isDownloading, &willDownloading, &error, &isP2P, &isFinished, &dotShowed})
        *no = false;
    fileDefine = PostPointer = 0;
    downLoadSpeed = QStringLiteral("0k/s");
}

QString FileModel::shortName() const
{
    const QString name = text(fileName);
    return name.size() > 4 ? name.chopped(4) : name;
}

double FileModel::progress() const { return DownloadUtils::getProgress(float(number(fileSize)), float(number(fileReceivedSize))); }

FileModel::State FileModel::state() const
{
    if (flag(error))
        return Failed;
    if (flag(isDownloading))
        return flag(willDownloading) ? JustAdded : Running;
    return flag(willDownloading) ? Queued : Paused;
}

void FileModel::setState(State state)
{
    error = state == Failed;
    isDownloading = state == Running || state == JustAdded;
    willDownloading = state == Queued || state == JustAdded;
    downLoadSpeed = QStringLiteral("0K/s");             // until bytes come again
    changed();
}

void FileModel::changed() const { emit DownloadChanges::shared().recordChanged(key()); }

bool FileModel::canRetry()
{
    m_retries = (m_retries + 1) % 3;
    return m_retries != 0;
}

QVariantMap FileModel::encoded() const
{
    QVariantMap fields = toDictionary();
    for (const QString &name : underscoredFields)
        if (fields.contains(name))
            fields.insert(u'_' + name, fields.take(name));
    return fields;
}

void FileModel::decode(const QVariantMap &fields)
{
    Super::decode(fields);
    for (const QString &name : underscoredFields)
        setValue(name, fields.value(u'_' + name));
}

DownloadChanges &DownloadChanges::shared()
{
    static auto *const one = new DownloadChanges;
    return *one;
}
