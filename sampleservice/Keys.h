#pragma once
#include <QByteArray>
#include <QString>

// The pair that passwords are encrypted with on their way. It is made at the first start and stays in the data folder.
class Keys
{
public:
    static void setFolder(const QString &folder);
    static QByteArray certificate();                 // PEM
    static QString decrypted(const QString &base64); // nothing when it wasn't encrypted for us
};
