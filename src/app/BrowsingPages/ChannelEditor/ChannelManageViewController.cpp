/*
 * Lets the viewer move channels between a shown and a hidden grid, and sort the shown one. Both
 * grids are filled from one channel document and report to this page as their delegate. After a
 * tap or a drag, channelsChanged compares the grids with the document and saves what differs. The
 * user defaults carry the news to the home page.
 */
#include "BrowsingPages/ChannelEditor/ChannelManageViewController.h"
#include "MainView/SubPage.h"
#include "UIHelpper/Alerts/Toast.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

void ChannelManageViewController::viewDidLoad()
{
    SubPage::viewDidLoad(this, QStringLiteral("频道管理"));
    navigationBar->setRightButton([this] { editAction(); });
    showChannelView->isAllowUserEdit = true;
    showChannelView->delegate = hiddenChannelView->delegate = static_cast<ChannelDisplayDelegate *>(this);
    ChannelListManage::singleton().applyDueUpdate();    // later it would throw the viewer's work away
    m_documentChannelList = ChannelList::defaultChannelList();
    reloadDisplayView();
    NotificationCenter::observe(this, willEnterForegroundNotification, [this](const Notification &) { reloadDisplayView(); });
}

void ChannelManageViewController::viewWillAppear(bool) { SubPage::viewWillAppear(); }
void ChannelManageViewController::viewWillDisappear(bool) { SubPage::viewWillDisappear(this); }

void ChannelManageViewController::reloadDisplayView()
{
    // Without a document the grids keep what they have, but editing still ends.
    if (m_documentChannelList) {
        showChannelView->reloadData(records<ChannelItem>(objectOf(m_documentChannelList->lockedChannelData())));
        hiddenChannelView->reloadData(records<ChannelItem>(objectOf(m_documentChannelList->normalChannelData())));
    }
    setEditing(false);
}

// Just the shown grid has an editing mode; a tap in the hidden one moves a channel at any time.
void ChannelManageViewController::setEditing(bool editing)
{
    showTitleLabel = editing ? QStringLiteral("常用频道 (点击隐藏或拖曳排序)") : QStringLiteral("常用频道 (点击进入频道)");
    navigationBar->rightButton->title = editing ? QStringLiteral("完成") : QStringLiteral("编辑");
    showChannelView->setChannelEditing(editing);
}

void ChannelManageViewController::editAction() { setEditing(!showChannelView->channelEditing()); }

void ChannelManageViewController::channelsChanged()
{
    const auto channels = m_documentChannelList ? m_documentChannelList->dataRecord() : nullptr;
    const auto shown = showChannelView->channelArray(), hidden = hiddenChannelView->channelArray();
    // A drag may end where it began. Writing nothing then spares the save and leaves the update
    // flag alone.
    if (!channels || (channels->lockedChannel.all() == shown && channels->normalChannel.all() == hidden))
        return;
    channels->lockedChannel = shown;
    channels->normalChannel = hidden;
    if (!ChannelList::saveManageChannelData(m_documentChannelList))
        showToastWithMessage(this, QStringLiteral("频道未能保存，请检查手机的剩余空间"));
    UserDefaults::set(QStringLiteral("ChannelIsNeedUpdate"), true);
    UserDefaults::synchronize();
}

void ChannelManageViewController::tapSuccessWithTarget(ChannelDisplayView *target, const std::shared_ptr<ChannelItem> &channel)
{
    (target == showChannelView ? hiddenChannelView : showChannelView)->insertChannelViewWithData(channel);
    // Called after the channel has joined the other grid. Earlier it would be in neither, and the
    // saved lists would lack it.
    channelsChanged();
}

void ChannelManageViewController::openChannel(int slot)
{
    // The slot is its position in the shown grid, counted from 0 and kept as a string; it is
    // stored before the page closes.
    UserDefaults::set(QStringLiteral("ChannelTapAction"), QString::number(slot));
    UserDefaults::synchronize();
    SubPage::popSelf(this);
}

#include "moc_ChannelManageViewController.cpp"
