#include "MainView/MainViewController.h"
