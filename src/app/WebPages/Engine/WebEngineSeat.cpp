#include "WebPages/Engine/WebEngineSeat.h"
#include "WebPages/Engine/WebStore.h"
#include "platform/NotificationCenter.h"
#include <QGuiApplication>
#include <QLibrary>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickWindow>
#include <QStyleHints>

WebEngineSeat::~WebEngineSeat()
{
    disconnect(this, &QQuickItem::windowChanged, nullptr, nullptr);
    if (m_page && m_page->parent() != this)
        QMetaObject::invokeMethod(m_page, "leave");
}

// The second press of a double click opens nothing more.
bool WebEngineSeat::childMouseEventFilter(QQuickItem *, QEvent *event)
{
    if (event->type() != QEvent::MouseButtonPress && event->type() != QEvent::TouchBegin)
        return false;
    const quint64 time = static_cast<QInputEvent *>(event)->timestamp();
    const quint64 last = std::exchange(m_lastPress, time);
    if (m_view && (last == 0 || time - last > quint64(QGuiApplication::styleHints()->mouseDoubleClickInterval())))
        m_view->touched();
    return false;
}

static QObject *make(const char *file, QQmlEngine *engine, const QVariantMap &properties)
{
    QQmlComponent component(engine, QUrl(QStringLiteral("qrc:/qml/Zoderi/Looks/%1.qml").arg(QLatin1String(file))));
    QObject *made = component.isReady() ? component.createWithInitialProperties(properties) : nullptr;
    if (!made)
        qWarning("%s", qPrintable(component.errorString()));
    return made;
}

// By a module, since only QML links the engine.
static void forgetCookies(QObject *profile)
{
    QLibrary module(QCoreApplication::applicationDirPath() + QStringLiteral("/libwebprofile"));
    if (const auto forget = reinterpret_cast<void (*)(QObject *)>(module.resolve("forgetCookies")))
        forget(profile);
    else
        qWarning("%s", qUtf8Printable(module.errorString()));
}

// One for all pages that open, until the store is another one. Those that are open keep theirs, without its cookies.
static QObject *profile(QQmlEngine *engine)
{
    static const char *const folder = "persistentStoragePath";
    static QPointer<QObject> latest;
    if (!latest || latest->property(folder) != WebStore::folder()) {
        latest = make("WebStoreProfile", engine, {{folder, WebStore::folder()}});
        if (latest) {
            latest->setParent(engine);
            NotificationCenter::observe(latest, "turnOnUpload", [profile = latest.get()](const Notification &) {
                if (profile->property(folder) != WebStore::folder())
                    forgetCookies(profile);
            });
        }
    }
    return latest;
}

void WebEngineSeat::start(WebView *view)
{
    if (m_page)
        return;
    m_view = view;
    m_page = make("WebEnginePage", qmlEngine(this), {{"owner", QVariant::fromValue(view)},
                                                     {"parent", QVariant::fromValue<QQuickItem *>(this)},
                                                     {"profile", QVariant::fromValue(profile(qmlEngine(this)))}});
    if (!m_page)
        return view->pageDied();
    const auto handToWindow = [this] {
        if (window() && m_page)
            m_page->setParent(window()->contentItem());
    };
    m_page->setParent(this);
    handToWindow();
    connect(this, &QQuickItem::windowChanged, m_page, handToWindow);
    connect(m_page, SIGNAL(ended()), m_page, SLOT(deleteLater()));
}

#include "moc_WebEngineSeat.cpp"
