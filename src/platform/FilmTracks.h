#pragma once
#include <QByteArray>

// What the first part of a stretch says of its tracks: how each counts time in an MP4 header, whether there may be sound
// in anything else. Empty: nothing.
QByteArray tracksIn(const QByteArray &beginning);
