#include "platform/Keychain.h"
#include "platform/Archive.h"
#include "platform/Folders.h"
#include "platform/Log.h"
#include "platform/SecretService.h"
#include <QHash>
#include <QSet>
#include <mutex>
#include <openssl/evp.h>
#include <openssl/rand.h>

// The file: a mark, a nonce, a tag, then the archive of all items, AES-256-GCM. Its key lies in a file beside it.
// An item in the file counts before the secret service's, so that what was changed while the service was away holds;
// a null there is an item removed in such a time.
namespace {
const QByteArray keychainMark = QByteArrayLiteral("ZKC1");
constexpr int keySize = 32, nonceSize = 12, tagSize = 16;

std::mutex keychainLock;
std::optional<QVariantMap> file;                        // as on disk
QHash<QString, std::optional<QByteArray>> known;
QVariantMap unwritten;                                  // changes that hold anyway and wait for the disk
QSet<QString> missed;                                   // asked for while the file couldn't be read, and not since

QString storePath() { return Folders::library() + QStringLiteral("/Keychain.archive"); }
QString keyPath() { return Folders::library() + QStringLiteral("/Keychain.key"); }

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

// False while the file or its key can't be read; they are tried again the next time.
bool readItems()
{
    if (file)
        return true;
    const Archive::File stored = Archive::readFile(storePath()), key = Archive::readFile(keyPath());
    if (stored.found == Archive::Found::Unreadable || key.found == Archive::Found::Unreadable)
        return false;
    file.emplace();
    if (stored.found == Archive::Found::Nothing)
        return true;
    const auto plain = decrypted(stored.value.toByteArray(), key.value.toByteArray());
    const auto read = plain ? Archive::value(*plain) : std::nullopt;
    if (read)
        file = read->toMap();
    else
        Log::console(QStringLiteral("the stored secrets can't be read; kept as %1, starting afresh")
                         .arg(Archive::setAside(storePath())));
    return true;
}

bool write(const QVariantMap &changed)
{
    QByteArray key = Archive::readFile(keyPath()).value.toByteArray();
    if (key.size() != keySize) {
        key = QByteArray(keySize, 0);
        if (RAND_bytes(bytesOf(key), keySize) != 1 || !Archive::writeFile(keyPath(), key, Archive::OwnerOnly))
            return false;
    }
    const auto plain = Archive::bytes(changed);
    const auto hidden = plain ? encrypted(*plain, key) : std::nullopt;
    if (!hidden || !Archive::writeFile(storePath(), *hidden, Archive::OwnerOnly))
        return false;
    file = changed;
    return true;
}

// The item as the file shall hold it from now on; an invalid one leaves the file.
bool keepInFile(const QString &service, std::optional<QVariant> item)
{
    if (!readItems())
        return false;
    QVariantMap changed = *file;
    changed.insert(unwritten);
    if (item)
        changed.insert(service, *item);
    else
        changed.remove(service);
    if (changed != *file && !write(changed))
        return false;
    unwritten.clear();
    return true;
}

int settle(const QString &service, const std::optional<QByteArray> &secret, bool isWritten, Keychain::Change change)
{
    if (!isWritten && change == Keychain::IfWritten)
        return Keychain::notWritten;
    if (!isWritten)
        unwritten.insert(service, secret ? QVariant(*secret) : QVariant());
    known.insert(service, secret);
    missed.remove(service);
    return isWritten ? Keychain::ok : Keychain::notWritten;
}

bool mayAskTheDesktop() { return !Folders::isHomeSet(); }

std::optional<QByteArray> find(const QString &service)
{
    const auto remembered = known.constFind(service);
    if (remembered != known.constEnd())
        return *remembered;
    if (!readItems()) {
        missed << service;
        return std::nullopt;
    }
    missed.remove(service);
    std::optional<QByteArray> found;
    QByteArray secret;
    if (const auto item = file->constFind(service); item != file->constEnd()) {
        if (item->isValid())
            found = item->toByteArray();
    } else if (mayAskTheDesktop() && SecretService::read(service, secret) == SecretService::Done) {
        found = secret;
    }
    known.insert(service, found);
    return found;
}
}

int Keychain::set(const QString &service, const QByteArray &secret, Change change)
{
    std::lock_guard guard(keychainLock);
    if (change == IfWritten && missed.contains(service))    // the caller takes it for empty, and would wipe what it holds
        return notWritten;
    const bool onDesktop = mayAskTheDesktop() && SecretService::write(service, secret) == SecretService::Done;
    return settle(service, secret, keepInFile(service, onDesktop ? std::nullopt : std::optional<QVariant>(secret)), change);
}

std::optional<QByteArray> Keychain::get(const QString &service)
{
    std::lock_guard guard(keychainLock);
    return find(service);
}

int Keychain::remove(const QString &service, Change change)
{
    std::lock_guard guard(keychainLock);
    if (!find(service) && !missed.contains(service) && !unwritten.contains(service))
        return notFound;
    const bool gone = mayAskTheDesktop() && SecretService::remove(service) != SecretService::Failed;
    return settle(service, std::nullopt, keepInFile(service, gone ? std::nullopt : std::optional<QVariant>(QVariant())), change);
}

void Keychain::writeUnwritten()
{
    std::lock_guard guard(keychainLock);
    if (!unwritten.isEmpty())
        keepInFile(unwritten.firstKey(), unwritten.first());    // takes the others along
}

void Keychain::reload()
{
    std::lock_guard guard(keychainLock);
    file.reset();
    known.clear();
    missed.clear();
    unwritten.clear();
}
