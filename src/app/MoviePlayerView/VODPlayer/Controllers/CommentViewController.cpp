#include "MoviePlayerView/VODPlayer/Controllers/CommentViewController.h"
#include "moc_CommentViewController.cpp"
