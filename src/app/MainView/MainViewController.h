#pragma once
#include "UIHelpper/Pages.h"
