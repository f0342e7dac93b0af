#pragma once
#include "BrowsingPages/TemplateTableViewController.h"

// The page of one channel.
class TemplateViewController : public TemplateTableViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TemplateViewController, QString, pullAdImg)   // behind the list, seen while it is pulled down
public:
    explicit TemplateViewController(QObject *parent = nullptr);
    explicit TemplateViewController(const std::shared_ptr<ChannelItem> &channel, QObject *parent = nullptr);
    void changeStatus(bool show);                       // whether its tab is the selected one

    void viewDidLoad() override;
    void viewDidAppear(bool animated) override;

protected:
    OperationPtr buildOperation() override;
    TemplateJump &jump() override { return m_jump; }
    bool isInFront() const override { return m_show; }

private:
    void postPageView() const;
    void showTipRecord();
    void showTipLib();
    void jumpToRecord(qint64 videoId);
    void showPullAd();

    const std::shared_ptr<ChannelItem> m_channelItem;
    ChannelJump m_jump;
    bool m_show = false;
};
