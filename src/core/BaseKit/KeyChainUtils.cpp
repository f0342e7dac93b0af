#include "BaseKit/KeyChainUtils.h"
#include "platform/Archive.h"
#include "platform/Log.h"

constexpr int notArchivable = -50;                      // the keychain's code for a bad parameter

int KeyChainUtils::save(const QString &service, const QVariant &object)
{
    const auto archive = Archive::bytes(object);
    return archive ? Keychain::set(service, *archive) : notArchivable;
}

QVariant KeyChainUtils::load(const QString &service)
{
    const auto archive = Keychain::get(service);
    if (!archive)
        return {};
    const auto object = Archive::value(*archive);
    if (!object)
        Log::console(QStringLiteral("unarchive of %1 failed: %2").arg(service, QStringLiteral("damaged or unknown archive")));
    return object.value_or(QVariant());
}

int KeyChainUtils::remove(const QString &service) { return Keychain::remove(service); }
