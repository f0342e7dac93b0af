/*
 * Reports the row count of an embedded download list to one block after each reload, and hands the
 * file of a tapped row to the download model.
 */
#include "unused/app/DownloadingView.h"
#include "DownloadModel/DownloadModel.h"

DownloadingView::DownloadingView(QObject *parent) : QObject(parent)
{
    connect(rows, &OfflineList::reloaded, this, [this] {
        if (m_downloadBlock)
            m_downloadBlock(rows->count);
    });
    rows->isFollowing = true;
    rows->reloadData();
}

void DownloadingView::getDownloadNum(std::function<void(qint64)> block)
{
    m_downloadBlock = std::move(block);
    // The new block gets its first count through `reloaded`, as this reload ends.
    rows->reloadData();
}

void DownloadingView::cellAction(int row)
{
    DownloadModel::sharedModel().changeRequestStatus(rows->fileModelAt(row));
    rows->reloadData();
}

#include "moc_DownloadingView.cpp"
