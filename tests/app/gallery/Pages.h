/*
 * Supplies two sample pages for the gallery: a list that loads nothing, and a home page of sliding
 * tabs. The home page is the delegate of its own slide view and answers it with the tab titles and
 * with a new list for the content of a tab.
 */
#pragma once
#include "UIHelpper/Pages/PhoneTableViewController.h"
#include "UIHelpper/Pages/SlideSwitchView.h"

class ListPage : public PhoneTableViewController
{
    Q_OBJECT
    SHOWS(ListPage, QString, picture)
public:
    using PhoneTableViewController::PhoneTableViewController;
    void loadData(CustomPullToRefreshView *) override {}
    bool isOverOrEmpty() const override { return false; }
};

class HomePage : public BaseViewController, public SlideSwitchViewDelegate
{
    Q_OBJECT
    Q_PROPERTY(QObject *slideSwitchView READ slideSwitchView CONSTANT)
public:
    QObject *slideSwitchView() const { return slides; }
    QStringList titles{"推荐", "电视剧", "电影", "综艺", "新闻", "体育", "少儿"};
    QString picture;
    SlideSwitchView *const slides = new SlideSwitchView(this);
    void viewDidLoad() override
    {
        slides->rightSideButton->image = "navigate-channel";
        slides->rightSideButton->setAction([] {});
        /* The delegate goes in before buildUI, since the tabs are described by it. */
        slides->setSlideSwitchViewDelegate(this);
        slides->buildUI();
    }
    int numberOfTab(SlideSwitchView *) override { return int(titles.size()); }
    QString slideSwitchViewIndexOfTab(SlideSwitchView *, int index) override { return titles[index]; }
    BaseViewController *slideSwitchViewIndexOfContent(SlideSwitchView *, int) override
    {
        auto *page = new ListPage;
        /* The address is copied here, so set it before a tab is made. */
        page->picture = picture;
        return page;
    }
};
