#include "platform/SecretFile.h"
#include "platform/Archive.h"
#include "platform/Log.h"
#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>

// A mark, a nonce, a tag, then the archive of all items, AES-256-GCM.
namespace {
const QByteArray keychainMark = QByteArrayLiteral("ZKC1");
constexpr int keySize = 32, nonceSize = 12, tagSize = 16;

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;
uchar *bytesOf(QByteArray &bytes) { return reinterpret_cast<uchar *>(bytes.data()); }
const uchar *bytesOf(const QByteArray &bytes) { return reinterpret_cast<const uchar *>(bytes.constData()); }

std::optional<QByteArray> encrypted(const QByteArray &plain, const QByteArray &key)
{
    QByteArray nonce(nonceSize, 0), tag(tagSize, 0), hidden(plain.size(), 0);
    const Cipher cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int size = 0;
    const bool done = cipher && RAND_bytes(bytesOf(nonce), nonceSize) == 1
        && EVP_EncryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytesOf(key), bytesOf(std::as_const(nonce))) == 1
        && EVP_EncryptUpdate(cipher.get(), bytesOf(hidden), &size, bytesOf(plain), int(plain.size())) == 1
        && EVP_EncryptFinal_ex(cipher.get(), bytesOf(hidden) + size, &size) == 1
        && EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_GET_TAG, tagSize, tag.data()) == 1;
    return done ? std::optional(keychainMark + nonce + tag + hidden) : std::nullopt;
}

std::optional<QByteArray> decrypted(const QByteArray &stored, const QByteArray &key)
{
    const qsizetype start = keychainMark.size() + nonceSize + tagSize;
    if (!stored.startsWith(keychainMark) || stored.size() < start || key.size() != keySize)
        return std::nullopt;
    const QByteArray nonce = stored.mid(keychainMark.size(), nonceSize), hidden = stored.mid(start);
    QByteArray tag = stored.mid(keychainMark.size() + nonceSize, tagSize), plain(hidden.size(), 0);
    const Cipher cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int size = 0;
    const bool done = cipher
        && EVP_DecryptInit_ex(cipher.get(), EVP_aes_256_gcm(), nullptr, bytesOf(key), bytesOf(nonce)) == 1
        && EVP_DecryptUpdate(cipher.get(), bytesOf(plain), &size, bytesOf(hidden), int(hidden.size())) == 1
        && EVP_CIPHER_CTX_ctrl(cipher.get(), EVP_CTRL_GCM_SET_TAG, tagSize, tag.data()) == 1
        && EVP_DecryptFinal_ex(cipher.get(), bytesOf(plain) + size, &size) == 1;
    return done ? std::optional(plain) : std::nullopt;
}
}

QByteArray SecretFile::madeKey()
{
    QByteArray key(keySize, 0);
    return RAND_bytes(bytesOf(key), keySize) == 1 ? key : QByteArray();
}

bool SecretFile::isKey(const QByteArray &key) { return key.size() == keySize; }

std::optional<QVariantMap> SecretFile::read(const QString &path, const QByteArray &key)
{
    const Archive::File stored = Archive::readFile(path);
    if (stored.found == Archive::Found::Unreadable)
        return std::nullopt;
    if (stored.found == Archive::Found::Nothing)
        return QVariantMap();
    const auto plain = decrypted(stored.value.toByteArray(), key);
    const auto items = plain ? Archive::value(*plain) : std::nullopt;
    if (!items)
        Log::console(QStringLiteral("the stored secrets can't be read; kept as %1, starting afresh").arg(Archive::setAside(path)));
    return items ? items->toMap() : QVariantMap();
}

bool SecretFile::write(const QString &path, const QByteArray &key, const QVariantMap &items)
{
    const auto plain = isKey(key) ? Archive::bytes(items) : std::nullopt;
    const auto hidden = plain ? encrypted(*plain, key) : std::nullopt;
    return hidden && Archive::writeFile(path, *hidden, Archive::OwnerOnly);
}
