#pragma once
#include <QUrl>
#include <QVariant>

// What ships with the program: the folder Resources beside it.
namespace Bundle {
QString path();
void setPath(const QString &path);
QString pathForResource(const QString &name, const QString &type);     // empty when there is none

// Empty when missing or broken; a broken one is named on stderr.
QVariantMap propertyList(const QString &name);          // "ApiPath" reads ApiPath.plist
QVariantMap readPropertyList(const QString &path);      // any file, its addresses as they stand
bool writePropertyList(const QString &path, const QVariantMap &content);
QVariant propertyListFromData(const QByteArray &data);  // whatever its root is; invalid when broken
QByteArray propertyListData(const QVariant &content);
QVariant json(const QString &name);                     // an object or a list; invalid when missing or broken

QString shortVersion();                                 // "CFBundleShortVersionString"
QString version();                                      // "CFBundleVersion"
QVariant info(const QString &key);                      // Info.plist

// One base for every server the property lists and JSON files name: their http addresses keep their path and take
// this scheme, host and port. Set before the first of them is read.
void setService(const QUrl &base);
QUrl service();
}
