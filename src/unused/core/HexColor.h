#pragma once
#include <QColor>

QColor colorValue(const QString &hexadecimal);          // "#ff8000" or "FF8000"; invalid for anything of another length
