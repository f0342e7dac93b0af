/*
 * Holds the loading, failure and list handling that the member pages share. A page asks through
 * askForRecords and shows the answer in its own callback, which can pass it to showRecords;
 * showFailure decides between a failed page and a toast.
 */
#include "UserPages/Member/MemberListPage.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Alerts/Toast.h"
#include "platform/NotificationCenter.h"

MemberListPage::MemberListPage(QObject *parent) : PhoneTableViewController(parent)
{
    // It takes the same way as a purchase: a page on display loads again, a hidden one waits until
    // it appears.
    NotificationCenter::observe(this, "turnOnUpload", [this](const Notification &) { iapSuccess(); });     // another user, or none
}

void MemberListPage::askForRecords(OperationPtr (*build)(), const std::function<void(const VIPRecordData &records)> &show)
{
    m_recordsRequest.askTillAnswered(build, [=, this](const auto &reply) {
        loadingView = false;
        show(reply->dataRecord() ? *reply->dataRecord() : VIPRecordData());
    }, [=, this](const NoAnswer &why) {
        loadingView = false;
        // A refusal while nobody is signed in means that there are no records, so the page gets an
        // empty one. For a signed-in user the same refusal is a failure.
        why.refusal && !UserInfoAccesser::isLogin() ? show({}) : showFailure(why);
    });
}

QString MemberListPage::emptyText(const QString &none) { return UserInfoAccesser::isLogin() ? none : "请先登录"; }

void MemberListPage::showFailure(const NoAnswer &why)
{
    // Rows that are there already, even fixed ones, or an empty list that came before keep the
    // page standing; the failure is then told by a toast.
    isLoadFailed = !m_hasRecords && rows->views().isEmpty();
    if (!isLoadFailed && !why.isToldAlready)
        showToastWithMessage(this, "加载失败，请稍后再试");
    topRefreshView->didLoadComplete();
}

void MemberListPage::showRecords(const VIPRecordData &data, VIPInfoListCell::Type type)
{
    QList<QObject *> cells;
    for (const auto &entry : data.list.all()) {
        auto *cell = new VIPInfoListCell(this);
        cell->setCellWithData(*entry, type);
        cells << cell;
    }
    const QList<QObject *> former = rows->views();
    rows->replace(cells);
    m_hasRecords = true;
    isLoadFailed = false;
    // The former cells go only after the model has let go of them.
    for (QObject *cell : former)
        cell->deleteLater();
}

#include "moc_MemberListPage.cpp"
