#include "UIHelpper/Pages/SlideSwitchView.h"
#include "UIHelpper/Pages/BaseViewController.h"

SlideSwitchView::SlideSwitchView(BaseViewController *owner) : QAbstractListModel(owner), owner(owner) {}

QVariant SlideSwitchView::data(const QModelIndex &index, int role) const
{
    const Tab &tab = tabs.at(index.row());
    return role == Title ? QVariant(tab.title) : role == SubIcon ? QVariant(tab.subIcon)
                                                                 : QVariant::fromValue<QObject *>(tab.page);
}

static void discard(BaseViewController *page)
{
    if (!page)
        return;
    page->removeFromParentViewController();
    page->deleteLater();
}

void SlideSwitchView::buildUI()
{
    if (!delegate)
        return;
    beginResetModel();
    const QList<Tab> old = std::exchange(tabs, {});
    for (int i = 0, count = delegate->numberOfTab(this); i < count; ++i)
        tabs << Tab{delegate->slideSwitchViewIndexOfTab(this, i), delegate->slideSwitchViewSubIconOfTab(this, i)};
    endResetModel();
    for (const Tab &tab : old)
        discard(tab.page);
    tabHeight = delegate->heightOfTab(this);
    switchPage(currentIndex);
}

void SlideSwitchView::switchPage(int index)
{
    currentIndex = index >= 0 && index < tabs.size() ? index : 0;
    layoutPages();
}

void SlideSwitchView::setPage(int index, BaseViewController *page)
{
    BaseViewController *old = std::exchange(tabs[index].page, page);
    if (page && owner)
        owner->addChildViewController(page);
    emit dataChanged(this->index(index), this->index(index), {Page});
    discard(old);
}

void SlideSwitchView::layoutPages()
{
    if (!delegate)
        return;
    for (int i = 0; i < tabs.size(); ++i) {
        const bool wanted = qAbs(i - currentIndex) <= 1;
        if (wanted != bool(tabs[i].page))
            setPage(i, wanted ? delegate->slideSwitchViewIndexOfContent(this, i) : nullptr);
    }
    for (int i : {currentIndex - 1, currentIndex + 1, currentIndex.value()})
        if (i >= 0 && i < tabs.size() && tabs[i].page)
            delegate->slideSwitchViewControllerShow(this, tabs[i].page, i == currentIndex);
}
