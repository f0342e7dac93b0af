#include "BrowsingPages/TemplateCells/BannerCell.h"

BannerCell::BannerCell(QObject *parent) : TemplateBaseCell(parent)
{
    pageControl->dotSpaing = 2;
    pageControl->dotAlignment = CustomPageControl::Right;
    scrollView->fetchTotalPageCount = [this] { return int(datas().size()); };
    scrollView->tapActionBlock = [this](int index) { onButtonClick(index); };
    scrollView->didSwitchBlock = [this](int index) { pageSwitch(index); };
}

void BannerCell::fill()
{
    const QList<QObject *> old = m_viewsArray.views();
    m_viewsArray.replace({});                           // first, or the strip would still be moving among them
    scrollView->clearMemory();
    const QList<Card> cards = datas();
    if (!cards.isEmpty())
        scrollView->buildUI();
    QList<QObject *> views;
    for (int place = 0; place < scrollView->stripCount(); ++place) {
        const int tag = place % int(cards.size());
        auto *view = new TemplateCellItemView(this, tag);
        view->fill(*cards[tag], 0);
        views << view;
    }
    m_viewsArray.replace(views);
    for (QObject *view : old)
        view->deleteLater();
    pageControl->setNumberOfPages(int(cards.size()));
    pageControl->setCurrentPage(0);
    titleLabel = oneLine(first().name);
}

void BannerCell::pageSwitch(int index)
{
    if (index >= datas().size())
        return;
    titleLabel = oneLine(datas()[index]->name);
    pageControl->setCurrentPage(index);
}

#include "moc_BannerCell.cpp"
