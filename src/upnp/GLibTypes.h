#pragma once
// These headers have members named `signals`.
#pragma push_macro("signals")
#undef signals
#include <libgupnp-av/gupnp-av.h>
#include <libgupnp/gupnp.h>
#include <libsoup/soup.h>
#pragma pop_macro("signals")
#include <QList>
#include <QString>
#include <functional>
#include <memory>

// An object of GLib's that is ours to let go of.
template<class T> using Owned = std::shared_ptr<T>;
template<class T> Owned<T> adopted(T *object) { return object ? Owned<T>(object, g_object_unref) : nullptr; }
template<class T> Owned<T> shared(T *object) { return adopted(static_cast<T *>(g_object_ref(object))); }

inline QString adoptedText(char *text)
{
    const std::unique_ptr<char, void (*)(void *)> owned(text, g_free);
    return QString::fromUtf8(text);
}

template<class T> QList<Owned<T>> adoptedList(GList *list)
{
    QList<Owned<T>> all;
    for (GList *entry = list; entry; entry = entry->next)
        all << adopted(static_cast<T *>(entry->data));
    g_list_free(list);
    return all;
}

// A lambda without captures as the handler of a signal.
template<class F> void onSignal(void *object, const char *signal, F handler, void *data)
{
    g_signal_connect_data(object, signal, reinterpret_cast<GCallback>(+handler), data, nullptr, GConnectFlags(0));
}

// Any lambda as the end of an asynchronous call: pass `Completion::call, new Completion{...}`.
struct Completion
{
    std::function<void(GAsyncResult *)> run;
    static void call(GObject *, GAsyncResult *result, void *data) { std::unique_ptr<Completion>(static_cast<Completion *>(data))->run(result); }
};
