/*
 * Fetches the service's certificate, keeps its text in the user defaults and encrypts text with
 * the public key inside it. getData() asks for it, saveReply() checks and stores the raw bytes,
 * and loadRsaKey() reads them back. getPublicKey() and RSAEncrypotoTheData() don't look into the
 * store: they take the PEM text as an argument and both extract the key with publicKey().
 */
#include "ServiceApi/RSADataAccesser.h"
#include "ServiceApi/ApplicationConfig.h"
#include "platform/UserDefaults.h"
#include <openssl/evp.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

OperationPtr RsaKeyConn::getData()
{
    return serviceCall<RsaKeyConn>(QStringLiteral("getRsaKey"), {}, ReplyCache::On);
}

static QString storeKey() { return ApplicationConfig::applicationKey(QStringLiteral("rsakey")); }

bool RSADataAccesser::saveReply(const QVariant &object)
{
    // The type is tested first because toByteArray() would convert a string too. The marker has to
    // be the very first bytes; even a leading line break is refused.
    if (object.typeId() != QMetaType::QByteArray || !object.toByteArray().startsWith("-----BEGIN "))
        return false;
    saveRsaKey(QString::fromLatin1(object.toByteArray()));
    return true;
}

void RSADataAccesser::saveRsaKey(const QString &certificate)
{
    UserDefaults::set(storeKey(), certificate);
    UserDefaults::synchronize();
}

QString RSADataAccesser::loadRsaKey() { return text(UserDefaults::value(storeKey())); }

// Makes an OpenSSL free function the deleter of a unique_ptr, so that every early return below
// releases what it holds.
template<class T, void (*free)(T *)>
struct Freed
{
    void operator()(T *held) const { free(held); }
};
using Certificate = std::unique_ptr<X509, Freed<X509, X509_free>>;
using Key = std::unique_ptr<EVP_PKEY, Freed<EVP_PKEY, EVP_PKEY_free>>;
using KeyContext = std::unique_ptr<EVP_PKEY_CTX, Freed<EVP_PKEY_CTX, EVP_PKEY_CTX_free>>;

// Services use certificates of their own, so nobody vouches for them; only the key counts.
static Key publicKey(const QString &text)
{
    const QString begin = QStringLiteral("-----BEGIN CERTIFICATE-----"), end = QStringLiteral("-----END CERTIFICATE-----");
    const qsizetype from = text.indexOf(begin), to = text.indexOf(end);
    // A missing end marker gives -1, which is also less than `from + begin.size()`, so the second
    // test covers both a missing and a misplaced one.
    if (from < 0 || to < from + begin.size())
        return nullptr;
    const QString base64 = text.sliced(from + begin.size(), to - from - begin.size());
    const QByteArray der = QByteArray::fromBase64(base64.toLatin1());      // skips line breaks
    const auto *bytes = reinterpret_cast<const unsigned char *>(der.constData());
    // d2i_X509 moves the pointer it is given past what it read, hence the separate `bytes`.
    const Certificate certificate(d2i_X509(nullptr, &bytes, der.size()));
    // X509_get_pubkey returns a reference of its own, so the key outlives the certificate released
    // here.
    return Key(certificate ? X509_get_pubkey(certificate.get()) : nullptr);
}

QByteArray RSADataAccesser::getPublicKey(const QString &certificate)
{
    const Key key = publicKey(certificate);
    unsigned char *der = nullptr;
    // With a null `der` OpenSSL allocates the buffer itself. An error gives a negative size, which
    // becomes an empty array; otherwise the bytes are copied before the buffer is freed.
    const int size = key ? i2d_PUBKEY(key.get(), &der) : 0;
    const QByteArray bytes(reinterpret_cast<const char *>(der), std::max(size, 0));
    OPENSSL_free(der);
    return bytes;
}

QString RSADataAccesser::RSAEncrypotoTheData(const QString &plainText, const QString &certificate)
{
    const Key key = plainText.isEmpty() || certificate.isEmpty() ? nullptr : publicKey(certificate);
    if (!key || EVP_PKEY_get_base_id(key.get()) != EVP_PKEY_RSA)
        return {};
    const int block = EVP_PKEY_get_size(key.get());
    const KeyContext context(EVP_PKEY_CTX_new(key.get(), nullptr));
    // PKCS #1 padding takes at least 11 bytes of a block. From 13 bytes on, the chunk of `block -
    // 12` holds at least one byte, without which the loop would not advance.
    if (block < 13 || block > 1048576 || !context || EVP_PKEY_encrypt_init(context.get()) <= 0
        || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0)
        return {};

    const QByteArray plain = plainText.toUtf8();
    // For a 2048-bit key a block is 256 bytes and a chunk 244, though 245 would fit. 300 bytes of
    // text become chunks of 244 and 56, thus 512 encrypted bytes.
    const int chunk = block - 12;                       // one less than would fit: the service counts on it
    QByteArray cipher;
    for (qsizetype at = 0; at < plain.size(); at += chunk) {
        QByteArray encrypted(block, '\0');
        // Goes in as the room in the buffer and comes back as the length written, so it is set
        // anew for each chunk.
        size_t written = size_t(block);
        if (EVP_PKEY_encrypt(context.get(), reinterpret_cast<unsigned char *>(encrypted.data()), &written,
                             reinterpret_cast<const unsigned char *>(plain.constData()) + at,
                             size_t(std::min<qsizetype>(chunk, plain.size() - at))) <= 0)
            return {};
        cipher += encrypted.first(qsizetype(written));
    }
    return QString::fromLatin1(cipher.toBase64());
}
