/*
 * Saves the chosen row and tells the listener before the sheet closes.
 */
#include "UserPages/Settings/DefinitionView.h"
#include "ServiceApi/ApplicationConfig.h"

DefinitionView::DefinitionView(QObject *parent) : BottomPanel(parent)
{
    duration = 200;
    shrinksPages = false;
}

int DefinitionView::storedRow()
{
    const int row = ApplicationConfig::getDownDefine();
    // A stored row outside names(), such as -1 or 3, counts as 1, "标清".
    return row >= 0 && row < names().size() ? row : 1;
}

void DefinitionView::didSelectRow(int row)
{
    // Choosing the stored row again leaves the sheet open.
    if (isLeaving || row == ApplicationConfig::getDownDefine())
        return;
    ApplicationConfig::saveDownDefine(QString::number(row));
    selectedRow = row;
    if (defineBlock)
        defineBlock(names().value(row));
    dismissAnimation();
}
