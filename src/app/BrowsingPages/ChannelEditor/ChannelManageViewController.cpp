#include "BrowsingPages/ChannelEditor/ChannelManageViewController.h"
#include "MainView/SubPage.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"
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
    if (m_documentChannelList) {
        showChannelView->reloadData(records<ChannelItem>(objectOf(m_documentChannelList->lockedChannelData())));
        hiddenChannelView->reloadData(records<ChannelItem>(objectOf(m_documentChannelList->normalChannelData())));
    }
    setEditing(false);
}

void ChannelManageViewController::setEditing(bool editing)
{
    showTitleLabel = editing ? QStringLiteral("常用频道 (点击隐藏或拖曳排序)") : QStringLiteral("常用频道 (点击进入频道)");
    navigationBar->rightButton->title = editing ? QStringLiteral("完成") : QStringLiteral("编辑");
    showChannelView->setChannelEditing(editing);
}

void ChannelManageViewController::editAction()
{
    const bool isDone = showChannelView->channelEditing();
    if (isDone)
        commit();
    setEditing(!isDone);
}

void ChannelManageViewController::commit()
{
    const auto channels = m_documentChannelList ? m_documentChannelList->dataRecord() : nullptr;
    if (!channels)
        return;
    const auto before = Archive::bytes(objectOf(m_documentChannelList));
    channels->lockedChannel = showChannelView->channelArray();
    channels->normalChannel = hiddenChannelView->channelArray();
    const auto after = Archive::bytes(objectOf(m_documentChannelList));
    if (!before || !after || before == after)
        return;
    static SerialQueue writes(QStringLiteral("channels"));
    writes.async([after] { ChannelList::saveManageChannelData(record<ChannelList>(Archive::value(*after).value_or(QVariant()))); });
    UserDefaults::set(QStringLiteral("ChannelIsNeedUpdate"), true);
    UserDefaults::synchronize();
}

void ChannelManageViewController::tapSuccessWithTarget(ChannelDisplayView *target, const std::shared_ptr<ChannelItem> &channel)
{
    (target == showChannelView ? hiddenChannelView : showChannelView)->insertChannelViewWithData(channel);
}

void ChannelManageViewController::openChannel(int slot)
{
    UserDefaults::set(QStringLiteral("ChannelTapAction"), QString::number(slot));
    UserDefaults::synchronize();
    SubPage::popSelf(this);
}

#include "moc_ChannelManageViewController.cpp"
