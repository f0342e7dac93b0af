#include "WebPages/Pages/SettingsWebViewController.h"
#include "MainView/SubPage.h"

SettingsWebViewController::SettingsWebViewController(const QString &title, const QString &url) : m_title(title), m_page(url)
{
    m_page.setParent(this);
    connect(m_page.navigationBar, &CustomNavigationBar::titleLabelChanged, this, [this] {
        if (m_title.isEmpty())
            setNavigationBarTitle(m_page.navigationBar->titleLabel);
    });
}

void SettingsWebViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, m_title);
    m_page.viewDidLoad();
}

#include "moc_SettingsWebViewController.cpp"
