#pragma once
#include <QByteArray>

// What the beginning of a film's part says of its tracks: how each counts time in an MP4 header, whether there is sound in
// a transport stream. Empty: nothing.
QByteArray tracksIn(const QByteArray &beginning);
