/*
 * Reads the folder of JSON files and the texts below it into memory, from where they are handed
 * out by name. The tables have no lock, so loadCatalogue() has to finish before other threads ask.
 * An unknown name gives an empty object or text.
 */
#include "Catalogue.h"
#include <QDir>
#include <QHash>
#include <QJsonDocument>

static QHash<QString, QJsonObject> files;
static QHash<QString, QByteArray> texts;

QString loadCatalogue(const QString &folder)
{
    const QFileInfoList found = QDir(folder).entryInfoList({"*.json"}, QDir::Files, QDir::Name);
    if (found.isEmpty())
        return "there is no catalogue in " + folder;
    for (const QFileInfo &info : found) {
        QFile file(info.filePath());
        if (!file.open(QIODevice::ReadOnly))
            return info.filePath() + " can't be read";
        QJsonParseError error;
        const QJsonDocument content = QJsonDocument::fromJson(file.readAll(), &error);
        // Valid JSON with a list at the top is refused as well, since callers look up keys.
        if (!content.isObject())
            return QString("%1 is damaged at character %2: %3")
                .arg(info.filePath())
                .arg(error.offset)
                .arg(error.errorString());
        files[info.completeBaseName()] = content.object();
    }
    for (const char *below : {"ads", "pages"}) {
        for (const QFileInfo &info : QDir(folder + '/' + below).entryInfoList(QDir::Files)) {
            QFile file(info.filePath());
            if (file.open(QIODevice::ReadOnly))
                texts[QString(below) + '/' + info.fileName()] = file.readAll();
        }
    }
    // An empty result means success. Unreadable texts are passed over, unlike the JSON files.
    return {};
}

QJsonObject catalogue(const QString &file) { return files.value(file); }

QByteArray catalogueText(const QString &path) { return texts.value(path); }
