#include "UserPages/Member/MyOrderViewController.h"
#include "MainView/SubPage.h"

void MyOrderViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, "我的订单");
    initLoadingView();
}

void MyOrderViewController::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error)
{
    if (!m_httpOperation.accepts(sender))
        return;
    loadingView = false;
    if (isFailure(object, error))
        return showFailure();
    showRecords(recordsIn(object), VIPInfoListCell::Order);
    isNoOrderImageShown = rows->views().isEmpty();
    topRefreshView->didLoadComplete();
}

#include "moc_MyOrderViewController.cpp"
