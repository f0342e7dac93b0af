/*
 * Makes and keeps an RSA key with a self-signed certificate, hands out the certificate and
 * decrypts what was encrypted with it. Both certificate() and decrypted() read the file through
 * pair(), which makes it when it isn't there. The folder is shared by all of them, so setFolder()
 * must come before the first use.
 */
#include "Keys.h"
#include <QFile>
#include <QMutex>
#include <QSaveFile>
#include <memory>
#include <openssl/pem.h>
#include <openssl/rsa.h>
#include <openssl/x509.h>

// Turns a C release function into a deleter without state, so that the OpenSSL objects below are
// freed on every way out.
template <auto release> struct Releases
{
    template <typename T> void operator()(T *object) const { release(object); }
};
using PrivateKey = std::unique_ptr<EVP_PKEY, Releases<EVP_PKEY_free>>;
using Certificate = std::unique_ptr<X509, Releases<X509_free>>;
using Memory = std::unique_ptr<BIO, Releases<BIO_free_all>>;

static QString keyFolder;

static QByteArray content(const Memory &memory)
{
    char *data = nullptr;
    const long size = BIO_get_mem_data(memory.get(), &data);
    // The pointer leads into the BIO's own memory; the copy made here outlives it.
    return QByteArray(data, size);
}

// QSaveFile writes beside the target and renames on commit(), so a reader doesn't meet half a key.
// The permissions are narrowed before the text goes in.
static bool write(const QString &name, const QByteArray &text)
{
    QSaveFile file(keyFolder + '/' + name);
    return file.open(QIODevice::WriteOnly) && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner)
        && file.write(text) == text.size() && file.flush() && file.commit();
}

static void makePair()
{
    const PrivateKey key(EVP_RSA_gen(2048));
    const Certificate certificate(X509_new());
    X509_set_version(certificate.get(), 2);
    ASN1_INTEGER_set(X509_get_serialNumber(certificate.get()), 1);
    // Validity starts a day back, so a client whose clock is up to a day slow accepts it too, and
    // ends after 3650 days.
    X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -86400);
    X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 86400L * 3650);
    X509_set_pubkey(certificate.get(), key.get());
    X509_NAME *name = X509_get_subject_name(certificate.get());
    X509_NAME_add_entry_by_txt(
        name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char *>("sampleservice"), -1, -1, 0);
    // Issuer and subject are the same, which makes it self-signed. Signing comes last because the
    // signature covers the fields set above.
    X509_set_issuer_name(certificate.get(), name);
    X509_sign(certificate.get(), key.get(), EVP_sha256());
    const Memory keyText(BIO_new(BIO_s_mem())), certificateText(BIO_new(BIO_s_mem()));
    PEM_write_bio_PrivateKey(keyText.get(), key.get(), nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_bio_X509(certificateText.get(), certificate.get());
    write("key.pem", content(keyText) + content(certificateText));
}

// The file holds both, so that they never come apart.
static QByteArray pair()
{
    // Without the lock, two first callers could each make a pair, and one would hand out a
    // certificate whose key is then overwritten.
    static QMutex lock;
    const QMutexLocker guard(&lock);
    QFile file(keyFolder + "/key.pem");
    if (!file.exists())
        makePair();
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

void Keys::setFolder(const QString &path) { keyFolder = path; }

QByteArray Keys::certificate()
{
    const QByteArray text = pair();
    // The key stands first in the file, so the cut leaves it out. The lower limit serves an empty
    // text, where indexOf() gives -1.
    return text.sliced(std::max<qsizetype>(0, text.indexOf("-----BEGIN CERTIFICATE")));
}

QString Keys::decrypted(const QString &base64)
{
    const QByteArray text = pair(), cipher = QByteArray::fromBase64(base64.toUtf8());
    const Memory memory(BIO_new_mem_buf(text.constData(), int(text.size())));
    const PrivateKey key(PEM_read_bio_PrivateKey(memory.get(), nullptr, nullptr, nullptr));
    const std::unique_ptr<EVP_PKEY_CTX, Releases<EVP_PKEY_CTX_free>> context(EVP_PKEY_CTX_new(key.get(), nullptr));
    if (!context || EVP_PKEY_decrypt_init(context.get()) <= 0
        || EVP_PKEY_CTX_set_rsa_padding(context.get(), RSA_PKCS1_PADDING) <= 0)
        return {};
    const qsizetype block = EVP_PKEY_get_size(key.get());
    // RSA works on whole blocks, 256 bytes for a key of 2048 bits; up to 64 of them, 16384 bytes,
    // are accepted.
    if (cipher.isEmpty() || cipher.size() % block || cipher.size() > 64 * block)
        return {};
    QByteArray plain;
    for (qsizetype at = 0; at < cipher.size(); at += block) {
        QByteArray part(block, '\0');
        // Goes in as the room in `part` and comes out as the length of the plain text.
        size_t size = size_t(block);
        if (EVP_PKEY_decrypt(context.get(), reinterpret_cast<unsigned char *>(part.data()), &size,
                reinterpret_cast<const unsigned char *>(cipher.constData() + at), size_t(block))
            <= 0)
            return {};
        plain += part.first(qsizetype(size));
    }
    // Decoded after joining, as a character of several bytes may be divided between two blocks.
    return QString::fromUtf8(plain);
}
