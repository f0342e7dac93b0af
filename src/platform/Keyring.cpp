#include "platform/Keyring.h"
#include <QFileInfo>
#include <memory>
#pragma push_macro("signals")                           // these headers have members of that name
#undef signals
#include <libsecret/secret.h>
#pragma pop_macro("signals")

namespace {
// As QtKeychain names them.
const SecretSchema schema = [] {
    SecretSchema own{};
    own.name = "org.qt.keychain";
    own.flags = SECRET_SCHEMA_DONT_MATCH_NAME;
    own.attributes[0] = {"user", SECRET_SCHEMA_ATTRIBUTE_STRING};
    own.attributes[1] = {"server", SECRET_SCHEMA_ATTRIBUTE_STRING};
    own.attributes[2] = {"type", SECRET_SCHEMA_ATTRIBUTE_STRING};
    return own;
}();

template<class T> std::shared_ptr<T> owned(T *object) { return {object, [](T *it) { if (it) g_object_unref(it); }}; }
std::shared_ptr<GHashTable> attributes()
{
    return {secret_attributes_build(&schema, "server", "zoderi", "user", "Keychain.key", "type", "base64", nullptr), g_hash_table_unref};
}

// Opened anew for each call: one from before the keyring was restarted fails for ever.
std::shared_ptr<SecretService> openedService()
{
    static GDBusConnection *const bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
    if (!bus)
        return nullptr;
    g_dbus_connection_set_exit_on_close(bus, false);    // the program would end with the bus
    return owned(secret_service_open_sync(SECRET_TYPE_SERVICE, nullptr, SECRET_SERVICE_OPEN_SESSION, nullptr, nullptr));
}

// Having found none says nothing unless this was true before.
bool isUnlocked(SecretService *service)
{
    const auto collection = owned(secret_collection_for_alias_sync(service, SECRET_COLLECTION_DEFAULT, SECRET_COLLECTION_NONE, nullptr, nullptr));
    return collection && !secret_collection_get_locked(collection.get());
}

bool find(SecretService *service, SecretSearchFlags flags, std::shared_ptr<SecretItem> &found)
{
    GError *error = nullptr;
    GList *const items = secret_service_search_sync(service, &schema, attributes().get(), flags, nullptr, &error);
    if (items)                                          // one at most, as not all are asked for
        found = owned(static_cast<SecretItem *>(items->data));
    g_list_free(items);
    const bool isAnswered = !error;
    g_clear_error(&error);
    return isAnswered;
}
}

bool Keyring::isOffered()
{
    return !qEnvironmentVariableIsEmpty("DBUS_SESSION_BUS_ADDRESS")
        || QFileInfo::exists(qEnvironmentVariable("XDG_RUNTIME_DIR") + QStringLiteral("/bus"));
}

void Keyring::unlock()
{
    std::shared_ptr<SecretItem> unlocked;
    if (const auto service = openedService())
        find(service.get(), SECRET_SEARCH_UNLOCK, unlocked);
}

std::optional<QByteArray> Keyring::readKey()
{
    const auto service = openedService();
    std::shared_ptr<SecretItem> item;
    const auto search = [&] { return find(service.get(), SECRET_SEARCH_LOAD_SECRETS, item); };
    if (!service || !search() || (!item && !(isUnlocked(service.get()) && search())))
        return std::nullopt;
    if (!item)
        return QByteArray();
    const std::shared_ptr<SecretValue> value(secret_item_get_secret(item.get()), [](SecretValue *it) { if (it) secret_value_unref(it); });
    return value ? std::optional(QByteArray::fromBase64(secret_value_get_text(value.get()))) : std::nullopt;
}

bool Keyring::writeKey(const QByteArray &key)
{
    const auto service = openedService();
    if (!service || !isUnlocked(service.get()))
        return false;
    const std::shared_ptr<SecretValue> value(secret_value_new(key.toBase64().constData(), -1, "text/plain"), secret_value_unref);
    return secret_service_store_sync(service.get(), &schema, attributes().get(), SECRET_COLLECTION_DEFAULT, "Zoderi", value.get(), nullptr, nullptr);
}
