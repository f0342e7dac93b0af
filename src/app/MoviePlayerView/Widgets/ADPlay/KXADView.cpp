#include "MoviePlayerView/Widgets/ADPlay/KXADView.h"
#include "moc_KXADView.cpp"
