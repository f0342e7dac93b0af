#pragma once
#include "BrowsingPages/TemplateCells/AutoScrollTimer.h"
#include "BrowsingPages/TemplateCells/TemplateCellItemView.h"

// One line of news that rolls on to the next.
class TextRollLinkCell : public TemplateBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TemplateCellItemView, leavingLink)
    OWNS(TemplateCellItemView, link)                    // the one in view
public:
    using TemplateBaseCell::TemplateBaseCell;
    int currentIndex() const { return m_currentIndex; }
    Q_INVOKABLE void click() { onButtonClick(m_currentIndex); }
    void startAutoScrollTimer() override;
    void stopAutoScrollTimer() override { m_animationTimer.stop(); }
signals:
    void rollUp();                                      // the link in view into the place of the leaving one, 0.5 s
    void rest();                                        // at once
protected:
    void fill() override;
private:
    void animationTimerDidFired();
    int m_currentIndex = 0;
    AutoScrollTimer m_animationTimer{this, 5, [this] { animationTimerDidFired(); }};
};
