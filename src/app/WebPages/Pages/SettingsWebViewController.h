#pragma once
#include "UIHelpper/Pages/PhoneCategoryViewController.h"
#include "WebPages/Pages/WebViewController.h"

// A web page under a title and a back button of the settings' own.
class SettingsWebViewController : public PhoneCategoryViewController
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(WebViewController *webViewController READ webViewController CONSTANT)
public:
    explicit SettingsWebViewController(const QString &title = {}, const QString &url = {});     // no title: the page's own
    WebViewController *webViewController() { return &m_page; }
    void viewDidLoad() override;
private:
    const QString m_title;
    WebViewController m_page;                           // it opens others in this one's stack, and can't close
};
