#include "UserPages/Settings/DefinitionView.h"
#include "ServiceApi/ApplicationConfig.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Views/After.h"

int DefinitionView::storedRow()
{
    const int row = ApplicationConfig::getDownDefine();
    return row >= 0 && row < names().size() ? row : 1;
}

void DefinitionView::showView()
{
    KeyWindow::shared().addSubview(this);
    isUp = true;
}

void DefinitionView::goBack()
{
    if (!isUp)
        return;
    isUp = false;
    afterMovement(this, 200, [this] { KeyWindow::shared().removeSubview(this); });
}

void DefinitionView::didSelectRow(int row)
{
    if (!isUp || row == ApplicationConfig::getDownDefine())
        return;
    ApplicationConfig::saveDownDefine(QString::number(row));
    selectedRow = row;
    if (defineBlock)
        defineBlock(names().value(row));
    goBack();
}
