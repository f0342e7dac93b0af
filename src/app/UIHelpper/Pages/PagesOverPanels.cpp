#include "UIHelpper/Pages/PagesOverPanels.h"
#include "UIHelpper/Pages/KeyWindow.h"

PagesOverPanels *PagesOverPanels::show(BaseViewController *page)
{
    auto *const clear = new ClearViewController;
    auto *const pages = new PagesOverPanels(clear);
    KeyWindow::shared().addSubview(pages);
    clear->presentViewController(page);
    connect(clear, &ClearViewController::uncovered, pages, [pages] { KeyWindow::shared().removeSubview(pages); });
    return pages;
}
