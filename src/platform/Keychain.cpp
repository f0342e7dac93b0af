#include "platform/Keychain.h"
#include "platform/Archive.h"
#include "platform/Folders.h"
#include "platform/Keyring.h"
#include "platform/RunLoop.h"
#include "platform/SecretFile.h"
#include "platform/SignalStack.h"
#include <QCryptographicHash>
#include <QFile>
#include <QFileInfo>
#include <future>
#include <mutex>
#include <thread>

// In both files a null is an item removed.
namespace {
constexpr char keyName[] = "Keychain.key";

std::mutex keychainLock;
QByteArray keyringKey;                                  // empty until the keyring has given it
std::optional<QVariantMap> items;                       // none until the file has been read

QString besideKeyPath() { return Folders::library() + QLatin1Char('/') + QLatin1String(keyName); }

// Each keyring's file is named after its key: to that of another desktop it would only look damaged.
QString pathFor(const QByteArray &key)
{
    const QByteArray name = QCryptographicHash::hash(key, QCryptographicHash::Sha256).toHex().left(16);
    return Folders::library() + QStringLiteral("/Keychain%1.archive").arg(QLatin1String(key.isEmpty() ? "" : '.' + name));
}

bool isGone(const QString &path) { return QFile::remove(path) || !QFileInfo::exists(path); }

// False while the file or its key can't be read; they are tried again the next time.
bool readItems()
{
    if (items)
        return true;
    const Archive::File key = keyringKey.isEmpty() ? Archive::readFile(besideKeyPath()) : Archive::File{{}, keyringKey};
    if (key.found != Archive::Found::Unreadable)
        items = SecretFile::read(pathFor(keyringKey), key.value.toByteArray());
    return items.has_value();
}

bool writeItems()
{
    QByteArray key = keyringKey.isEmpty() ? Archive::readFile(besideKeyPath()).value.toByteArray() : keyringKey;
    if (!SecretFile::isKey(key)) {
        key = SecretFile::madeKey();
        if (key.isEmpty() || !Archive::writeFile(besideKeyPath(), key, Archive::OwnerOnly))
            return false;
    }
    return SecretFile::write(pathFor(keyringKey), key, *items);
}

int change(const QString &service, const QVariant &secret)
{
    if (!readItems())
        return Keychain::notWritten;
    items->insert(service, secret);
    return writeItems() ? Keychain::ok : Keychain::notWritten;
}

QVariant find(const QString &service) { return readItems() ? items->value(service) : QVariant(); }

// Empty while the keyring isn't open.
QByteArray keyFromKeyring()
{
    const std::optional<QByteArray> kept = Keyring::readKey();
    if (!kept || SecretFile::isKey(*kept))
        return kept.value_or(QByteArray());
    const QByteArray made = SecretFile::madeKey();
    return Keyring::writeKey(made) ? made : QByteArray();
}

std::atomic<int> asking = 0;                            // by the newest question
std::future<QByteArray> firstAnswer;
std::function<void()> tellOfLateOpening;

// On the main thread, where nobody is between reading an item and writing it back.
bool join(const QByteArray &key)
{
    {
        const std::lock_guard guard(keychainLock);
        if (keyringKey == key)
            return true;
        const QString path = pathFor(key);
        const auto stored = SecretFile::read(path, key);
        if (!stored || !readItems())
            return false;
        QVariantMap joined = *stored;
        joined.insert(*items);
        if ((joined != *stored && !SecretFile::write(path, key, joined)) || !isGone(pathFor({})) || !isGone(besideKeyPath()))
            return false;
        keyringKey = key;
        items = joined;
    }
    if (tellOfLateOpening)
        tellOfLateOpening();
    return true;
}

std::future<void> askViewer()
{
    std::promise<void> answered;
    std::future<void> answer = answered.get_future();
    std::thread([answered = std::move(answered)]() mutable {
        provideSignalStack();
        Keyring::unlock();
        answered.set_value();
    }).detach();
    return answer;
}

// An open keyring answers at once. A locked one is asked again when the viewer has answered its prompt, and ever more rarely,
// since somebody else may open it.
void ask(int question, std::promise<QByteArray> first)
{
    provideSignalStack();
    std::future<void> prompt;
    for (int attempt = 1; question == asking; ++attempt) {
        const QByteArray key = keyFromKeyring();
        if (attempt == 1) {
            first.set_value(key);
            if (key.isEmpty())
                prompt = askViewer();
        }
        bool isJoined = false;
        if (!key.isEmpty())
            onMainThreadAndWait([&] { isJoined = question == asking && join(key); });
        if (isJoined)
            return;
        const std::chrono::seconds pause(std::min(attempt, 10));
        if (!prompt.valid())
            std::this_thread::sleep_for(pause);
        else if (prompt.wait_for(pause) == std::future_status::ready)
            prompt = {};
    }
}
}

int Keychain::set(const QString &service, const QByteArray &secret)
{
    const std::lock_guard guard(keychainLock);
    return change(service, secret);
}

std::optional<QByteArray> Keychain::get(const QString &service)
{
    const std::lock_guard guard(keychainLock);
    const QVariant found = find(service);
    return found.isValid() ? std::optional(found.toByteArray()) : std::nullopt;
}

int Keychain::remove(const QString &service)
{
    const std::lock_guard guard(keychainLock);
    return find(service).isValid() ? change(service, {}) : notFound;
}

void Keychain::reload()
{
    const std::lock_guard guard(keychainLock);
    ++asking;
    keyringKey.clear();
    items.reset();
}

void Keychain::askForKey()
{
    if (Folders::isHomeSet() || !Keyring::isOffered())
        return;
    std::promise<QByteArray> first;
    firstAnswer = first.get_future();
    std::thread(ask, ++asking, std::move(first)).detach();
}

void Keychain::open(std::function<void()> openedLate)
{
    constexpr std::chrono::milliseconds unnoticed(500);
    if (firstAnswer.valid() && firstAnswer.wait_for(unnoticed) == std::future_status::ready)
        if (const QByteArray key = firstAnswer.get(); !key.isEmpty())
            join(key);
    tellOfLateOpening = std::move(openedLate);
}
