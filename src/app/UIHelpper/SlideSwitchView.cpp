#include "UIHelpper/SlideSwitchView.h"
#include "UIHelpper/Pages.h"

SlideSwitchView::SlideSwitchView(BaseViewController *owner) : QAbstractListModel(owner), owner(owner) {}

QVariant SlideSwitchView::data(const QModelIndex &index, int role) const
{
    const Tab &tab = tabs.at(index.row());
    return role == Title ? QVariant(tab.title) : role == SubIcon ? QVariant(tab.subIcon)
                                                                 : QVariant::fromValue<QObject *>(tab.page);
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
        if (tab.page)
            tab.page->deleteLater();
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
    if (page)
        page->setParent(owner);
    emit dataChanged(this->index(index), this->index(index), {Page});
    if (old)
        old->deleteLater();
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
