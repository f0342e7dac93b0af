#include "UIHelpper/PhoneNavigationViewController.h"
