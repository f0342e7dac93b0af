#include "UIHelpper/Widgets/YRSegementControl.h"

void YRSegementControl::setSelectedIndex(int index, bool animation)
{
    if (index < 0 || index >= titles.value().size())
        return;
    isAnimated = animation;
    selectedIndex = index;
}

void YRSegementControl::click(int index)
{
    if (index == selectedIndex)
        return;
    setSelectedIndex(index, true);
    if (changed)
        changed(index);
}

void TabView::click(int index)
{
    setSelectedIndex(index, true);
    if (changed)
        changed(index);
}
