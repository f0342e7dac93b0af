#include "RemoteDevice.h"
#include "Descriptions.h"
#include <QPointer>
#include <QTimer>

RemoteDevice::RemoteDevice(GUPnPDeviceInfo *info, const QStringList &kinds, std::function<void()> ready)
    : m_description(std::make_shared<Upnp::Device>(describe(info)))
{
    for (const auto &service : adoptedList<GUPnPServiceInfo>(gupnp_device_info_list_services(info))) {
        const QString kind = kindOf(service.get());
        if (!kinds.contains(kind) || m_services.contains(kind))
            continue;
        if (!hasSafeAddresses(service.get()))
            return;
        m_services[kind].proxy = shared(GUPNP_SERVICE_PROXY(service.get()));
    }
    if (m_services.empty() || m_description->uuid.isEmpty())
        return;
    m_undescribed = int(m_services.size());
    for (const auto &[kind, service] : m_services)
        introspect(kind, GUPNP_SERVICE_INFO(service.proxy.get()), ready);
}

RemoteDevice::~RemoteDevice()
{
    g_cancellable_cancel(m_cancellable.get());
    for (auto &[kind, service] : m_services) {
        if (!service.changed)
            continue;
        gupnp_service_proxy_remove_raw_notify(service.proxy.get(), hearEvent, &service);
        g_signal_handlers_disconnect_by_data(service.proxy.get(), this);
        gupnp_service_proxy_set_subscribed(service.proxy.get(), false);
    }
}

// A service whose description can't be had is one that the device doesn't offer.
void RemoteDevice::introspect(const QString &kind, GUPnPServiceInfo *info, const std::function<void()> &ready)
{
    gupnp_service_info_introspect_async(info, m_cancellable.get(), Completion::call,
                                        new Completion{[self = QPointer(this), kind, service = shared(info), ready](GAsyncResult *result) {
        const auto introspection = adopted(gupnp_service_info_introspect_finish(service.get(), result, nullptr));
        if (!self)
            return;
        if (introspection)
            self->m_description->services << describe(kind, introspection.get());
        if (--self->m_undescribed == 0)
            ready();
    }});
}

void RemoteDevice::subscribe(const QString &kind, std::function<void(const Upnp::Values &)> changed)
{
    if (!m_description->service(kind))
        return;
    Service &service = m_services[kind];
    if (service.changed || adoptedText(gupnp_service_info_get_event_subscription_url(GUPNP_SERVICE_INFO(service.proxy.get()))).isEmpty())
        return;
    service.changed = std::move(changed);
    gupnp_service_proxy_add_raw_notify(service.proxy.get(), hearEvent, &service, nullptr);
    // A renewal that failed, or an event that went missing. One that refuses is asked again only now and then.
    onSignal(service.proxy.get(), "subscription-lost", [](GUPnPServiceProxy *proxy, const GError *, RemoteDevice *device) {
        QTimer::singleShot(30'000, device, [proxy] { gupnp_service_proxy_set_subscribed(proxy, true); });
    }, this);
    gupnp_service_proxy_set_subscribed(service.proxy.get(), true);
}

void RemoteDevice::hearEvent(GUPnPServiceProxy *, const char *, GValue *document, void *service)
{
    static_cast<Service *>(service)->changed(variablesOf(static_cast<xmlDoc *>(g_value_get_pointer(document))));
}

// What the viewer does goes before the questions that wait: a slow device takes seconds for each.
void RemoteDevice::send(const QString &kind, const QString &action, const Upnp::Values &inputs, Upnp::Answer answer)
{
    Call call{kind, action, inputs, std::move(answer)};
    auto place = m_calls.end();
    while (!call.isQuestion() && place - m_calls.begin() > 1 && std::prev(place)->isQuestion())
        --place;
    m_calls.insert(place, std::move(call));
    if (m_calls.size() == 1)
        sendFirst();
}

static std::shared_ptr<GUPnPServiceProxyAction> actionWith(const QString &name, const Upnp::Values &inputs)
{
    QByteArrayList texts;
    std::vector<GValue> values(size_t(inputs.size()), GValue{});
    GList *names = nullptr, *arguments = nullptr;
    for (GValue *value = values.data(); const auto &[input, text] : inputs) {
        texts << input.toUtf8() << text.toUtf8();
        g_value_set_static_string(g_value_init(value, G_TYPE_STRING), texts.last().constData());
        names = g_list_append(names, texts[texts.size() - 2].data());
        arguments = g_list_append(arguments, value++);
    }
    GUPnPServiceProxyAction *action = gupnp_service_proxy_action_new_from_list(qUtf8Printable(name), names, arguments);
    g_list_free(names);
    g_list_free(arguments);
    return {action, gupnp_service_proxy_action_unref};
}

// An output that the reply lacks is left out.
static std::optional<Upnp::Results> resultsOf(GUPnPServiceProxyAction *action, const QStringList &outputs)
{
    if (!gupnp_service_proxy_action_get_result(action, nullptr, nullptr))
        return std::nullopt;
    Upnp::Results results;
    for (const QString &output : outputs) {
        char *text = nullptr;
        gupnp_service_proxy_action_get_result(action, nullptr, qUtf8Printable(output), G_TYPE_STRING, &text, nullptr);
        if (text)
            results[output] = adoptedText(text);
    }
    return results;
}

void RemoteDevice::sendFirst()
{
    const Call &call = m_calls.front();
    const auto proxy = m_services[call.kind].proxy;
    const auto action = actionWith(call.action, call.inputs);
    const QStringList outputs = m_description->service(call.kind)->actions[call.action].outputs;
    m_cancellable = adopted(g_cancellable_new());
    if (call.isQuestion())                              // some never answer one of these, and all the others wait behind it
        QTimer::singleShot(5000, this, [cancellable = m_cancellable] { g_cancellable_cancel(cancellable.get()); });
    gupnp_service_proxy_call_action_async(proxy.get(), action.get(), m_cancellable.get(), Completion::call,
                                          new Completion{[self = QPointer(this), proxy, action, outputs, cancellable = m_cancellable](GAsyncResult *result) {
        const bool isAnswered = gupnp_service_proxy_call_action_finish(proxy.get(), result, nullptr);
        if (!self || self->m_calls.empty() || cancellable != self->m_cancellable)
            return;
        const Upnp::Answer answer = std::move(self->m_calls.front().answer);
        self->m_calls.pop_front();
        answer(isAnswered ? resultsOf(action.get(), outputs) : std::nullopt);
        if (!self->m_calls.empty())
            self->sendFirst();
    }});
}

void RemoteDevice::skipToLastCommand()
{
    while (m_calls.size() > 1 && m_calls.back().isQuestion())
        m_calls.pop_back();
    if (m_calls.size() < 2)
        return;
    g_cancellable_cancel(std::exchange(m_cancellable, adopted(g_cancellable_new())).get());
    m_calls.erase(m_calls.begin(), m_calls.end() - 1);
    sendFirst();
}

void RemoteDevice::failCalls()
{
    for (const Call &call : std::exchange(m_calls, {}))
        call.answer(std::nullopt);
}
