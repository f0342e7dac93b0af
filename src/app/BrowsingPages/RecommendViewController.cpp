#include "BrowsingPages/RecommendViewController.h"
#include "BrowsingPages/TemplateViewController.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "platform/NotificationCenter.h"
#include "platform/UserDefaults.h"

static QList<std::shared_ptr<ChannelItem>> channels()
{
    return records<ChannelItem>(objectOf(ChannelList::defaultChannelList()->lockedChannelData()));
}

RecommendViewController::RecommendViewController(QObject *parent) : PhoneCategoryViewController(parent)
{
    slideSwitchView->rightSideButton->image = "navigate-channel";
    slideSwitchView->rightSideButton->setAction([this] { channelManageAction(); });
}

void RecommendViewController::viewDidLoad()
{
    NotificationCenter::observe(this, willEnterForegroundNotification, [this](const Notification &) { followChannelEditor(); });
    slideSwitchView->setSlideSwitchViewDelegate(this);
    slideSwitchView->buildUI();
    UserDefaults::set(QStringLiteral("ChannelIsNeedUpdate"), false);
    UserDefaults::synchronize();
}

void RecommendViewController::viewDidAppear(bool) { followChannelEditor(); }

// The channel editor leaves word of what it changed and of the channel that was tapped there.
void RecommendViewController::followChannelEditor()
{
    if (UserDefaults::value(QStringLiteral("ChannelIsNeedUpdate")).toBool()) {
        slideSwitchView->buildUI();
        UserDefaults::set(QStringLiteral("ChannelIsNeedUpdate"), false);
        UserDefaults::synchronize();
    }
    const QString tapped = text(UserDefaults::value(QStringLiteral("ChannelTapAction")));
    if (!tapped.isEmpty()) {
        slideSwitchView->switchPage(int(integer(tapped)));
        UserDefaults::set(QStringLiteral("ChannelTapAction"), "");
        UserDefaults::synchronize();
    }
}

void RecommendViewController::channelManageAction()
{
    if (PhoneNavigationViewController *stack = navigationController())
        stack->pushViewController(Ways::makeChannelEditor());
}

void RecommendViewController::showChannel(qint64 channelId)
{
    const auto tabs = channels();
    for (int index = 0; index < tabs.size(); ++index)
        if (integer(tabs[index]->channelId) == channelId)
            return slideSwitchView->switchPage(index);
}

int RecommendViewController::numberOfTab(SlideSwitchView *) { return int(channels().size()); }

QString RecommendViewController::slideSwitchViewIndexOfTab(SlideSwitchView *, int index)
{
    return text(channels()[index]->channelName);
}

BaseViewController *RecommendViewController::slideSwitchViewIndexOfContent(SlideSwitchView *, int index)
{
    const auto tabs = channels();
    return tabs.isEmpty() ? nullptr : new TemplateViewController(tabs[qMin(index, int(tabs.size()) - 1)]);
}

QString RecommendViewController::slideSwitchViewSubIconOfTab(SlideSwitchView *, int index)
{
    const auto channel = channels()[index];
    return integer(channel->isSubIcon) > 0 ? text(channel->subIconUrl) : QString();
}

void RecommendViewController::slideSwitchViewControllerShow(SlideSwitchView *, BaseViewController *page, bool show)
{
    if (auto *channel = qobject_cast<TemplateViewController *>(page))
        channel->changeStatus(show);
}

#include "moc_RecommendViewController.cpp"
