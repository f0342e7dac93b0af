#include "MainView/AppStoreUtil.h"
#include "MainView/StoreProductViewController.h"
#include "platform/Url.h"
#include <QRegularExpression>
#include <QUrl>

AppStoreUtil &AppStoreUtil::shareInstance()
{
    static AppStoreUtil shared;
    return shared;
}

static QString itemNamedBy(const QUrl &url)
{
    static const QRegularExpression item(QStringLiteral("/id(\\d+)(/|$)"));
    return item.match(url.path()).captured(1);
}

void AppStoreUtil::openInAppAppStoreWithUrl(const QString &url, BaseViewController *controller, std::function<void()> completion)
{
    const QString item = itemNamedBy(urlFromText(url));
    if (item.isEmpty()) {
        if (completion)
            completion();
        return;
    }
    auto *page = new StoreProductViewController;
    page->detail = QStringLiteral("应用商店会在这里打开\n（应用编号 %1）").arg(item);
    page->insertCustomNavigationBar();
    page->setNavigationBarTitle(QStringLiteral("应用商店"));
    page->setBackButton([page, completion = std::move(completion)] {
        if (completion)
            completion();
        page->dismissViewController();
    });
    controller->presentViewController(page);
}
