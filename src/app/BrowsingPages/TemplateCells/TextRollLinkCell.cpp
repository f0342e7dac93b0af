#include "BrowsingPages/TemplateCells/TextRollLinkCell.h"
#include "UIHelpper/Views/Face.h"

void TextRollLinkCell::fill()
{
    stopAutoScrollTimer();
    m_currentIndex = 0;
    link->fill(first(), 0);
    leavingLink->fill({}, 0);
    emit rest();
    startAutoScrollTimer();
}

void TextRollLinkCell::startAutoScrollTimer()
{
    stopAutoScrollTimer();
    if (datas().size() > 1)
        m_animationTimer.start();
}

void TextRollLinkCell::animationTimerDidFired()
{
    const QList<Card> cards = datas();
    takeBackPress(this);
    leavingLink->fill(*cards[m_currentIndex], 0);
    m_currentIndex = (m_currentIndex + 1) % int(cards.size());
    link->fill(*cards[m_currentIndex], 0);
    emit rollUp();
}

#include "moc_TextRollLinkCell.cpp"
