#include "NewSearchViewController/Headers/SearchResultStarVideosView.h"

void SearchResultStarVideosView::setTabs(const QList<std::shared_ptr<SearchResultFamousTabList>> &tabs)
{
    m_tabs = tabs;
    QStringList titles;
    for (const auto &tab : tabs)
        titles << text(tab->title) + u'·' + QString::number(tab->videos.all().size());
    tabTitles = titles;
    if (!tabs.isEmpty())
        showTab(0);
}

void SearchResultStarVideosView::showTab(int tab)
{
    currentSelectedIndex = tab;
    QVariantList row;
    for (const auto &video : m_tabs[tab]->videos.all())
        row << QVariantMap{{"image", text(video->image)}, {"name", text(video->name)}, {"updateDesc", text(video->updateDesc)}};
    videos = row;
}

void SearchResultStarVideosView::buttonAction(int tab)
{
    if (tab != currentSelectedIndex && m_tabs.value(tab))
        showTab(tab);
}

void SearchResultStarVideosView::didSelectItem(int item)
{
    const auto tab = m_tabs.value(currentSelectedIndex);
    const auto video = tab ? tab->videos.all().value(item) : nullptr;
    if (!video || !videoClickWithIndex)
        return;
    int index = item + 1;
    for (const auto &before : m_tabs.first(currentSelectedIndex))
        index += int(before->videos.all().size());
    videoClickWithIndex(index, video);
}

void SearchResultStarVideosView::scrollViewDidScroll(double offset, double contentWidth, double width)
{
    if (offset > std::max(contentWidth - width, 0.0) + 50 && m_tabs.value(currentSelectedIndex + 1))
        triggerDirection = ToNext;
    else
        triggerDirection = offset < -50 && currentSelectedIndex > 0 ? ToPrevious : None;
}

void SearchResultStarVideosView::scrollViewWillBeginDecelerating()
{
    const int step = triggerDirection == ToNext ? 1 : triggerDirection == ToPrevious ? -1 : 0;
    triggerDirection = None;
    buttonAction(currentSelectedIndex + step);
}

#include "moc_SearchResultStarVideosView.cpp"
