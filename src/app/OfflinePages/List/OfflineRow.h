#pragma once
#include "DownloadModel/FileModel.h"

// One row of an offline list: which records it stands for, and what it says of them just now.
class OfflineRow
{
    Q_GADGET
    Q_PROPERTY(QString key MEMBER key)
    Q_PROPERTY(bool isSummary READ isSummary)
    Q_PROPERTY(bool leadsOn READ leadsOn)               // to another list
    Q_PROPERTY(bool isWaveMoving READ isWaveMoving)
    Q_PROPERTY(QString cover READ cover)
    Q_PROPERTY(QString titleLabel READ titleLabel)
    Q_PROPERTY(QString subTitleLabel READ subTitleLabel)
    Q_PROPERTY(bool blueCircle READ blueCircle)
    Q_PROPERTY(bool isUnfinished READ isUnfinished)
    Q_PROPERTY(bool isRunning READ isRunning)
    Q_PROPERTY(bool isFailed READ isFailed)
    Q_PROPERTY(QString downloadingStatusImageView READ downloadingStatusImageView)
    Q_PROPERTY(QString downloadingStatusLabel READ downloadingStatusLabel)
    Q_PROPERTY(double progress READ progress)
    Q_PROPERTY(QString olderTitleLabel READ olderTitleLabel)
    Q_PROPERTY(QString sizeLabel READ sizeLabel)
    Q_PROPERTY(bool isSizeLabelRed READ isSizeLabelRed)
    Q_PROPERTY(int maskState READ maskState)
public:
    enum CellType { Summary, Collection, Finished, Unfinished };
    static OfflineRow summary() { return {Summary, QStringLiteral("summary"), {}}; }    // of all that aren't finished
    static OfflineRow collection(const QString &id, const QList<FileModelPtr> &episodes) { return {Collection, "collection " + id, episodes}; }
    static QList<OfflineRow> each(CellType type, const QList<FileModelPtr> &records);

    CellType cellType = Summary;
    QString key;                                        // of its record, where it has just one
    QList<FileModelPtr> records;
    FileModelPtr fileModel() const;                     // the one that is shown; the summary has none

    bool isSummary() const { return cellType == Summary; }
    bool leadsOn() const { return cellType == Summary || cellType == Collection; }
    bool isWaveMoving() const;
    QString cover() const { return isSummary() ? QString() : text(fileModel()->fileimage); }
    QString titleLabel() const;
    QString subTitleLabel() const;
    bool blueCircle() const;                            // something here hasn't been watched
    bool isUnfinished() const { return cellType == Unfinished; }
    bool isRunning() const { return isIn(FileModel::Running); }
    bool isFailed() const;                              // to arrive, or to play
    QString downloadingStatusImageView() const;
    QString downloadingStatusLabel() const;
    double progress() const { return isRunning() ? fileModel()->progress() : 0; }
    static QString getPlaybackTime(qint64 seconds);     // "01:30", "01:02:05"

    // As the older lists say it.
    QString olderTitleLabel() const;
    QString sizeLabel() const;
    bool isSizeLabelRed() const { return !isSummary() && integer(fileModel()->fileSize) > 0 && flag(fileModel()->error); }
    int maskState() const;                              // 1 waiting, 2 paused, 3 downloading; 0 for what is finished

private:
    bool isIn(FileModel::State state) const { return isUnfinished() && fileModel()->state() == state; }
};
