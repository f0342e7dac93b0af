/*
 * Joins two channel grids and the document they are saved to into one page. It is the delegate of
 * both grids, so the callbacks that concern either one tell them apart by the target they are
 * given.
 */
#pragma once
#include "BrowsingPages/ChannelEditor/ChannelDisplayView.h"
#include "UIHelpper/Pages/BaseViewController.h"

// The viewer's channels, above those that are hidden. The home page finds what was done here in the user defaults.
class ChannelManageViewController : public BaseViewController, private ChannelDisplayDelegate
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(ChannelDisplayView, showChannelView)
    OWNS(ChannelDisplayView, hiddenChannelView)
    SHOWS(ChannelManageViewController, QString, showTitleLabel)
public:
    using BaseViewController::BaseViewController;
    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    bool shouldAutorotate() const override { return false; }

private:
    void editAction();
    void setEditing(bool editing);
    void reloadDisplayView();

    void tapSuccessWithTarget(ChannelDisplayView *target, const std::shared_ptr<ChannelItem> &channel) override;
    void channelsChanged() override;
    void openChannel(int slot) override;
    // The grid calls this before it starts the drag, so the icons are already in editing mode when
    // it begins.
    void beginEditing() override { setEditing(true); }
    // May be null; filling the grids and saving them both check for it.
    std::shared_ptr<ChannelList> m_documentChannelList;
};
