#include "Rooms.h"
#include "MainView/EmptyPages.h"

void connectRooms()
{
    fillWaysWithEmptyPages();
}
