#pragma once
#include <QSize>
#include <QStringList>
#include <QUrl>

// What the program was started with.
struct Options
{
    QUrl service;                                       // the base of every server; empty: as in the property lists
    QString link;
    QString data;
    QSize size{375, 667};
    QString system;                                     // its version; empty: the usual one
    QString screenshot;
    double after = 2;                                   // seconds until the screenshot

    // Says what is wrong and ends the program where something is.
    static Options read(const QStringList &arguments);
    static bool isLink(const QString &text);            // one that this application opens
};
