/*
 * Offers the sort orders as buttons and sums up the chosen order and filters in a line of text. A
 * click changes the button and the text at once, but the block hears of it after a short delay.
 */
#include "BrowsingPages/MediaLibrary/MediaLibrarySectionView.h"
#include "platform/RunLoop.h"

static constexpr struct { int tag; const char *title; } librarySorts[] = {{1, "最受好评"}, {2, "最新上线"}};

MediaLibrarySectionView::MediaLibrarySectionView(QObject *parent) : QObject(parent)
{
    QStringList titles;
    for (const auto &sort : librarySorts)
        titles << sort.title;
    buttons = titles;
    setStatusBarItems({});
}

int MediaLibrarySectionView::selectedTag() const { return selectedButton < 0 ? 0 : librarySorts[selectedButton].tag; }

void MediaLibrarySectionView::onButtonClick(int button)
{
    if (button == selectedButton || button < 0 || button >= std::ssize(librarySorts))
        return;
    selectedButton = button;
    setStatusBarItems(m_filterParams);
    // A second click within 0.2 seconds replaces the first, so the block is called once, with the
    // last tag.
    DelayedCalls::cancel(this, "slide");
    DelayedCalls::after(0.2, this, "slide", [this] {
        if (m_selBlock)
            m_selBlock(selectedTag());
    });
}

void MediaLibrarySectionView::setStatusBarItems(const Chosen &filterParams)
{
    m_filterParams = filterParams;
    // With no button chosen the index is negative and value gives an empty string; the line is
    // then left blank whatever the filters.
    QStringList names{buttons.value().value(selectedButton)};
    for (const auto &item : filterParams)
        if (restricts(item))
            names << text(item->name).simplified();
    statusItemButton = selectedButton < 0 ? QString() : names.join(QLatin1String(" + "));
}

#include "moc_MediaLibrarySectionView.cpp"
