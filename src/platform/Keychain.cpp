#include "platform/Keychain.h"
#include "platform/Archive.h"
#include "platform/Folders.h"
#include "platform/Keyring.h"
#include "platform/RunLoop.h"
#include "platform/SecretFile.h"
#include "platform/SignalStack.h"
#include <QCoreApplication>
#include <QCryptographicHash>
#include <QFile>
#include <QFileInfo>
#include <QSet>
#include <future>
#include <mutex>
#include <thread>

// In both files a null is an item removed.
namespace {
constexpr char keyName[] = "Keychain.key";

std::mutex keychainLock;
QByteArray keyringKey;                                  // empty until the keyring has given it
std::optional<QVariantMap> file;                        // as on disk
QVariantMap unwritten;                                  // changes that hold anyway and wait for the disk
QSet<QString> missed;                                   // asked for while the file couldn't be read, and not since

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
    if (file)
        return true;
    const Archive::File key = keyringKey.isEmpty() ? Archive::readFile(besideKeyPath()) : Archive::File{{}, keyringKey};
    if (key.found != Archive::Found::Unreadable)
        file = SecretFile::read(pathFor(keyringKey), key.value.toByteArray());
    return file.has_value();
}

bool write(const QVariantMap &changed)
{
    QByteArray key = keyringKey.isEmpty() ? Archive::readFile(besideKeyPath()).value.toByteArray() : keyringKey;
    if (!SecretFile::isKey(key)) {
        key = SecretFile::madeKey();
        if (key.isEmpty() || !Archive::writeFile(besideKeyPath(), key, Archive::OwnerOnly))
            return false;
    }
    if (!SecretFile::write(pathFor(keyringKey), key, changed))
        return false;
    file = changed;
    return true;
}

bool keepInFile(const QString &service, const QVariant &secret)
{
    if (!readItems())
        return false;
    QVariantMap changed = *file;
    changed.insert(unwritten);
    changed.insert(service, secret);
    if (changed != *file && !write(changed))
        return false;
    unwritten.clear();
    return true;
}

void writeLater()
{
    DelayedCalls::cancel(qApp, "keychain");
    DelayedCalls::after(10, qApp, "keychain", Keychain::writeUnwritten);
}

int change(const QString &service, const QVariant &secret, Keychain::Change change)
{
    const bool isWritten = keepInFile(service, secret);
    if (!isWritten && change == Keychain::Anyway) {
        unwritten.insert(service, secret);
        writeLater();
    }
    if (isWritten || change == Keychain::Anyway)
        missed.remove(service);
    return isWritten ? Keychain::ok : Keychain::notWritten;
}

QVariant find(const QString &service)
{
    if (const auto waiting = unwritten.constFind(service); waiting != unwritten.constEnd())
        return *waiting;
    if (!readItems()) {
        missed << service;
        return {};
    }
    missed.remove(service);
    return file->value(service);
}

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
        QVariantMap items = *stored, since = *file;
        since.insert(unwritten);
        items.insert(since);
        if ((items != *stored && !SecretFile::write(path, key, items)) || !isGone(pathFor({})) || !isGone(besideKeyPath()))
            return false;
        keyringKey = key;
        file = items;
        unwritten.clear();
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

int Keychain::set(const QString &service, const QByteArray &secret, Change change)
{
    const std::lock_guard guard(keychainLock);
    if (change == IfWritten && missed.contains(service))    // the caller takes it for empty, and would wipe what it holds
        return notWritten;
    return ::change(service, secret, change);
}

std::optional<QByteArray> Keychain::get(const QString &service)
{
    const std::lock_guard guard(keychainLock);
    const QVariant found = find(service);
    return found.isValid() ? std::optional(found.toByteArray()) : std::nullopt;
}

int Keychain::remove(const QString &service, Change change)
{
    const std::lock_guard guard(keychainLock);
    if (!find(service).isValid() && !missed.contains(service) && !unwritten.contains(service))
        return notFound;
    return ::change(service, {}, change);
}

void Keychain::writeUnwritten()
{
    const std::lock_guard guard(keychainLock);
    if (!unwritten.isEmpty() && !keepInFile(unwritten.firstKey(), unwritten.first()))       // takes the others along
        writeLater();
}

void Keychain::reload()
{
    const std::lock_guard guard(keychainLock);
    ++asking;
    keyringKey.clear();
    file.reset();
    missed.clear();
    unwritten.clear();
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
