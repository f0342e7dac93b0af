#pragma once
#include "BaseKit/FailureRecord.h"
