#include "WebPages/Pages/SettingsWebViewController.h"
#include "MainView/SubPage.h"

void SettingsWebViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, m_title);
    m_page.viewDidLoad();
}

#include "moc_SettingsWebViewController.cpp"
