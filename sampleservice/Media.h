#pragma once
#include <QColor>
#include <QList>
#include <QString>

struct Definition
{
    int code;
    QString name;
    int width, height;
};
const QList<Definition> &definitions();

// The films on disk: for each title, live picture and ad one clip that shows what it is, in every definition, as MP4
// and HLS. A clip is made when first asked for, unless it has been made behind the scenes by then.
class Media
{
public:
    static void setFolder(const QString &folder);
    static void makeAllBehind(); // with the time that nothing else wants
    // The path of a file of a clip, or nothing: "film.mp4", "index.m3u8", "0001.ts".
    static QString file(const QString &clip, int definition, const QString &name);
};
