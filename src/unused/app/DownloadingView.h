#pragma once
#include "OfflinePages/List/OfflineList.h"

// The downloads that aren't finished, for any page to embed. A tap pauses, queues or starts one.
class DownloadingView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(OfflineList, rows)
public:
    explicit DownloadingView(QObject *parent = nullptr);
    QList<FileModelPtr> downloadList;                   // its owner's; the rows are the engine's
    void getDownloadNum(std::function<void(qint64 count)> block);       // told at once, and at every reload
    Q_INVOKABLE void cellAction(int row);
private:
    std::function<void(qint64)> m_downloadBlock;
};
