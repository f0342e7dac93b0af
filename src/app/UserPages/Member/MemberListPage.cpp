#include "UserPages/Member/MemberListPage.h"
#include "ServiceApi/Account.h"

void MemberListPage::showRecords(const std::shared_ptr<VIPRecordData> &data, VIPInfoListCell::Type type)
{
    QList<QObject *> cells;
    for (const auto &entry : data->list.all()) {
        auto *cell = new VIPInfoListCell(this);
        cell->setCellWithData(*entry, type);
        cells << cell;
    }
    const QList<QObject *> former = rows->views();
    rows->replace(cells);
    isLoadFailed = false;
    for (QObject *cell : former)
        cell->deleteLater();
}

std::shared_ptr<VIPRecordData> MemberListPage::recordsIn(const QVariant &reply)
{
    const auto envelope = record<VIPRecordConn>(reply);
    return envelope && envelope->dataRecord() ? envelope->dataRecord() : std::make_shared<VIPRecordData>();
}

#include "moc_MemberListPage.cpp"
