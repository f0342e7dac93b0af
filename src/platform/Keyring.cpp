#include "platform/Keyring.h"
#include <QFileInfo>
#include <memory>
#pragma push_macro("signals")                           // these headers have members of that name
#undef signals
#include <libsecret/secret.h>
#pragma pop_macro("signals")

namespace {
// As QtKeychain names them, which earlier versions stored secrets with.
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
template<class... Texts> std::shared_ptr<GHashTable> ours(Texts... further)
{
    return {secret_attributes_build(&schema, "server", "zoderi", further..., nullptr), g_hash_table_unref};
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

bool find(SecretService *service, int flags, QList<std::shared_ptr<SecretItem>> &found)
{
    GError *error = nullptr;
    GList *const items = secret_service_search_sync(service, &schema, ours().get(), SecretSearchFlags(SECRET_SEARCH_ALL | flags), nullptr, &error);
    for (const GList *item = items; item; item = item->next)
        found << owned(static_cast<SecretItem *>(item->data));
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
    QList<std::shared_ptr<SecretItem>> unlocked;
    if (const auto service = openedService())
        find(service.get(), SECRET_SEARCH_UNLOCK, unlocked);
}

std::optional<Keyring::Secrets> Keyring::read()
{
    const auto service = openedService();
    if (!service)
        return std::nullopt;
    QList<std::shared_ptr<SecretItem>> items;
    const auto search = [&] { return find(service.get(), SECRET_SEARCH_LOAD_SECRETS, items); };
    if (!search() || (items.isEmpty() && !(isUnlocked(service.get()) && search())))
        return std::nullopt;
    Secrets secrets;
    for (const auto &item : items) {
        const std::shared_ptr<SecretValue> value(secret_item_get_secret(item.get()), [](SecretValue *it) { if (it) secret_value_unref(it); });
        if (!value)
            return std::nullopt;
        const std::shared_ptr<GHashTable> attributes(secret_item_get_attributes(item.get()), g_hash_table_unref);
        const auto attribute = [&](const char *name) { return static_cast<const char *>(g_hash_table_lookup(attributes.get(), name)); };
        gsize size = 0;
        const char *const text = secret_value_get(value.get(), &size);
        const QByteArray secret(text, qsizetype(size));
        secrets.insert(QString::fromUtf8(attribute("user")), qstrcmp(attribute("type"), "base64") == 0 ? QByteArray::fromBase64(secret) : secret);
    }
    return secrets;
}

bool Keyring::write(const QString &name, const QByteArray &secret)
{
    const auto service = openedService();
    if (!service || !isUnlocked(service.get()))
        return false;
    const std::shared_ptr<SecretValue> value(secret_value_new(secret.toBase64().constData(), -1, "text/plain"), secret_value_unref);
    return secret_service_store_sync(service.get(), &schema, ours("user", name.toUtf8().constData(), "type", "base64").get(),
                                     SECRET_COLLECTION_DEFAULT, "Zoderi", value.get(), nullptr, nullptr);
}

bool Keyring::remove(const QString &name)
{
    const auto service = openedService();
    return service && secret_service_clear_sync(service.get(), &schema, ours("user", name.toUtf8().constData()).get(), nullptr, nullptr);
}
