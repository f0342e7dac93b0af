#include "UserPages/Member/MemberListPage.h"
#include "ServiceApi/Account.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"

// A guest is refused because he has nothing.
bool MemberListPage::isFailure(const QVariant &reply, const Error &error)
{
    const auto envelope = record<JsonData>(reply);
    return error || !envelope || (integer(envelope->err_code) != 200 && UserInfoAccesser::isLogin());
}

void MemberListPage::showFailure()
{
    isLoadFailed = !m_hasRecords && rows->views().isEmpty();
    if (!isLoadFailed)
        showToastWithMessage(this, "加载失败，请稍后再试");
    topRefreshView->didLoadComplete();
}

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
    m_hasRecords = true;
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
