#pragma once
#include <QJsonArray>
#include <QJsonObject>

// The catalogue is the folder of JSON files beside the program. Reads them all, or names the damaged one.
QString loadCatalogue(const QString &folder);
// The content of one file, named without ".json".
QJsonObject catalogue(const QString &file);
// One of its texts, by its path below the folder; nothing when there is none.
QByteArray catalogueText(const QString &path);
