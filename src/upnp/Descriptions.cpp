#include "Descriptions.h"

static const QString servicePrefix = QStringLiteral("urn:schemas-upnp-org:service:");

static QString contentOf(xmlNode *node)
{
    const std::unique_ptr<xmlChar, xmlFreeFunc> content(xmlNodeGetContent(node), xmlFree);
    return QString::fromUtf8(reinterpret_cast<const char *>(content.get()));
}

static QString nameOf(xmlNode *node) { return QString::fromUtf8(reinterpret_cast<const char *>(node->name)); }

// A proxy's type can only be given while it is made.
static GObject *constructAsFirstVersion(GType type, guint count, GObjectConstructParam *properties)
{
    const auto property = [&](const char *name) {
        return std::find_if(properties, properties + count, [=](const auto &given) { return qstrcmp(given.pspec->name, name) == 0; })->value;
    };
    for (xmlNode *fact = xmlFirstElementChild(static_cast<xmlNode *>(g_value_get_pointer(property("element")))); fact;
         fact = xmlNextElementSibling(fact))
        if (nameOf(fact) == u"serviceType")
            g_value_set_string(property("service-type"), qUtf8Printable(contentOf(fact).trimmed().section(u':', 0, -2) + QLatin1String(":1")));
    return G_OBJECT_CLASS(g_type_class_peek(GUPNP_TYPE_SERVICE_PROXY))->constructor(type, count, properties);
}

Owned<GUPnPResourceFactory> factoryOfFirstVersions(const QStringList &serviceKinds)
{
    static const GType proxy = g_type_register_static_simple(
        GUPNP_TYPE_SERVICE_PROXY, "FirstVersionServiceProxy", sizeof(GUPnPServiceProxyClass),
        [](void *type, void *) { G_OBJECT_CLASS(type)->constructor = constructAsFirstVersion; }, sizeof(GUPnPServiceProxy), nullptr,
        GTypeFlags(0));
    const auto factory = adopted(gupnp_resource_factory_new());
    for (const QString &kind : serviceKinds)            // without a version it stands for all
        gupnp_resource_factory_register_resource_proxy_type(factory.get(), qUtf8Printable(servicePrefix + kind), proxy);
    return factory;
}

QString kindOf(GUPnPServiceInfo *service)
{
    const QString type = QString::fromUtf8(gupnp_service_info_get_service_type(service));
    return type.startsWith(servicePrefix) ? type.sliced(servicePrefix.size()).section(u':', 0, -2) : QString();
}

// GUPnP crashes on an action to a host name or a file.
static bool isNumberedHttp(const QString &address)
{
    const std::unique_ptr<GUri, void (*)(GUri *)> uri(g_uri_parse(qUtf8Printable(address), G_URI_FLAGS_NONE, nullptr), g_uri_unref);
    if (!uri || qstrcmp(g_uri_get_scheme(uri.get()), "http") != 0 || !g_uri_get_host(uri.get()))
        return false;
    const auto host = adopted(g_inet_address_new_from_string(g_uri_get_host(uri.get())));
    return host && g_inet_address_get_family(host.get()) == G_SOCKET_FAMILY_IPV4;
}

bool hasSafeAddresses(GUPnPServiceInfo *service)
{
    const QString events = adoptedText(gupnp_service_info_get_event_subscription_url(service));
    return isNumberedHttp(adoptedText(gupnp_service_info_get_control_url(service)))
        && isNumberedHttp(adoptedText(gupnp_service_info_get_scpd_url(service))) && (events.isEmpty() || isNumberedHttp(events));
}

Upnp::Device describe(GUPnPDeviceInfo *info)
{
    Upnp::Device device;
    device.uuid = QString::fromUtf8(gupnp_device_info_get_udn(info)).trimmed();
    if (device.uuid.startsWith(u"uuid:", Qt::CaseInsensitive))
        device.uuid.remove(0, 5);
    device.name = adoptedText(gupnp_device_info_get_friendly_name(info)).simplified().left(200);
    device.type = QString::fromUtf8(gupnp_device_info_get_device_type(info)).trimmed();
    if (const GUri *base = gupnp_device_info_get_url_base(info))
        device.host = QString::fromUtf8(g_uri_get_host(const_cast<GUri *>(base)));
    if (device.name.isEmpty())
        device.name = device.host;
    device.icon = QUrl(adoptedText(gupnp_device_info_get_icon_url(info, nullptr, -1, -1, -1, false, nullptr, nullptr, nullptr, nullptr)));
    return device;
}

static int wholeNumber(const GValue &value)
{
    GValue number = G_VALUE_INIT;
    g_value_init(&number, G_TYPE_INT);
    return G_IS_VALUE(&value) && g_value_transform(&value, &number) ? g_value_get_int(&number) : 0;
}

Upnp::Service describe(const QString &kind, GUPnPServiceIntrospection *introspection)
{
    Upnp::Service service{kind, {}, {}};
    for (const GList *entry = gupnp_service_introspection_list_actions(introspection); entry; entry = entry->next) {
        const auto *info = static_cast<GUPnPServiceActionInfo *>(entry->data);
        Upnp::Action &action = service.actions[QString::fromUtf8(info->name)];
        for (const GList *next = info->arguments; next; next = next->next) {
            const auto *argument = static_cast<GUPnPServiceActionArgInfo *>(next->data);
            (argument->direction == GUPNP_SERVICE_ACTION_ARG_DIRECTION_IN ? action.inputs : action.outputs) << QString::fromUtf8(argument->name);
        }
    }
    for (const GList *entry = gupnp_service_introspection_list_state_variables(introspection); entry; entry = entry->next) {
        const auto *info = static_cast<GUPnPServiceStateVariableInfo *>(entry->data);
        const Upnp::Range range{wholeNumber(info->minimum), wholeNumber(info->maximum), wholeNumber(info->step)};
        // For a variable without a range GUPnP gives all that its type can hold.
        const bool isOwn = range.maximum > range.minimum && !QList{0x7fff, 0xffff, 0x7fffffff}.contains(range.maximum);
        service.variables[QString::fromUtf8(info->name)] = isOwn ? std::optional(range) : std::nullopt;
    }
    return service;
}

Upnp::Values variablesOf(xmlDoc *event)
{
    Upnp::Values variables;
    for (xmlNode *property = xmlFirstElementChild(xmlDocGetRootElement(event)); property; property = xmlNextElementSibling(property))
        for (xmlNode *variable = xmlFirstElementChild(property); variable; variable = xmlNextElementSibling(variable))
            variables.emplaceBack(nameOf(variable), contentOf(variable));
    return variables;
}

static Upnp::MediaObject describe(GUPnPDIDLLiteObject *from)
{
    Upnp::MediaObject object;
    object.id = QString::fromUtf8(gupnp_didl_lite_object_get_id(from));
    object.title = QString::fromUtf8(gupnp_didl_lite_object_get_title(from));
    object.type = QString::fromUtf8(gupnp_didl_lite_object_get_upnp_class(from));
    object.album = QString::fromUtf8(gupnp_didl_lite_object_get_album(from));
    object.albumArt = QString::fromUtf8(gupnp_didl_lite_object_get_album_art(from));
    object.element = adoptedText(gupnp_didl_lite_object_get_xml_string(from));
    if (GUPNP_IS_DIDL_LITE_CONTAINER(from))
        object.childCount = gupnp_didl_lite_container_get_child_count(GUPNP_DIDL_LITE_CONTAINER(from));
    for (const auto &artist : adoptedList<GUPnPDIDLLiteContributor>(gupnp_didl_lite_object_get_artists(from)))
        object.artists << QString::fromUtf8(gupnp_didl_lite_contributor_get_name(artist.get()));
    for (const auto &resource : adoptedList<GUPnPDIDLLiteResource>(gupnp_didl_lite_object_get_resources(from))) {
        GUPnPProtocolInfo *protocol = gupnp_didl_lite_resource_get_protocol_info(resource.get());
        object.resources.append({QString::fromUtf8(gupnp_didl_lite_resource_get_uri(resource.get())),
                                 protocol ? adoptedText(gupnp_protocol_info_to_string(protocol)) : QString(),
                                 protocol ? QString::fromUtf8(gupnp_protocol_info_get_mime_type(protocol)) : QString(),
                                 gupnp_didl_lite_resource_get_size64(resource.get()),
                                 std::max<qint64>(0, gupnp_didl_lite_resource_get_duration(resource.get()))});
    }
    return object;
}

QList<Upnp::MediaObject> mediaObjectsOf(const QString &didl)
{
    QList<Upnp::MediaObject> objects;
    if (didl.count(u'=') > 4096)                        // the window waits for it, and attributes cost by their square
        return objects;
    const auto parser = adopted(gupnp_didl_lite_parser_new());
    onSignal(parser.get(), "object-available", [](GUPnPDIDLLiteParser *, GUPnPDIDLLiteObject *object, QList<Upnp::MediaObject> *all) {
        all->append(describe(object));
    }, &objects);
    return gupnp_didl_lite_parser_parse_didl(parser.get(), qUtf8Printable(didl), nullptr) ? objects : QList<Upnp::MediaObject>();
}
