#pragma once
#include "NetworkModel/ServiceCall.h"

class RsaKeyData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(RsaKeyData, RestAutoMappingObject)
    VALUE(rsakey)
public:
    static void map(RestObjectMapping &table) { table.mapOneKey(QStringLiteral("rsa"), QStringLiteral("rsakey")); }
};

// The service answers with the certificate itself, not with JSON: the call fails with the raw bytes and the parser's error.
class RsaKeyConn : public JsonData
{
    Q_GADGET
    RECORD(RsaKeyConn, JsonData)
    DATA_ONE(RsaKeyData)
    static OperationPtr getData();
};

// Passwords leave the phone encrypted with the key of the service's certificate.
class RSADataAccesser
{
public:
    static bool saveReply(const QVariant &object);      // of RsaKeyConn; false, and nothing saved, when it is no certificate
    static void saveRsaKey(const QString &certificate); // PEM
    static QString loadRsaKey();
    static QByteArray getPublicKey(const QString &certificate);        // DER; empty when the text holds none
    static QString RSAEncrypotoTheData(const QString &plainText, const QString &certificate);  // Base64; empty on any failure
};
