#include "Rooms.h"
#include "BrowsingPages/RecommendViewController.h"
#include "MainView/EmptyPages.h"
#include "MainView/MainViewController.h"
#include "UIHelpper/TopFloatView.h"
#include "UIHelpper/Ways.h"

void connectRooms()
{
    fillWaysWithEmptyPages();
    Ways::homeTab = [] { return new RecommendViewController; };
    TopFloatView::isHomeTabCurrent = [] { return MainViewController::singleton()->currentIndex() == 0; };
}
