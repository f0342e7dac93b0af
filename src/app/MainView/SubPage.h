#pragma once
#include <QString>

class BaseViewController;

// What the pages have in common that are pushed onto a tab and take the whole screen. Each call belongs in the page's
// callback of the same name.
namespace SubPage {
// The stack's bar, or the page's own where the stack hides it, with the title and a back button that pops the page.
void viewDidLoad(BaseViewController *page, const QString &title);
void viewWillAppear();                                  // the tab bar goes
void viewWillDisappear(const BaseViewController *page); // and returns when one page is left in the stack
void popSelf(const BaseViewController *page);
}
