#pragma once
#include <QString>

// What a room's count, comments and votes are asked for with.
struct AnchorRoom
{
    qint64 sid = 0;                                     // its star
    qint64 type = 0;
    qint64 videoId = 0;
    QString category;                                   // of its bullet comments
    qint64 sourceId = 0;
    bool hasVotes() const { return type == 2; }
};
