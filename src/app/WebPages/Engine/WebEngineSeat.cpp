#include "WebPages/Engine/WebEngineSeat.h"
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickWindow>

WebEngineSeat::~WebEngineSeat()
{
    disconnect(this, &QQuickItem::windowChanged, nullptr, nullptr);
    if (m_page && m_page->parent() != this)
        QMetaObject::invokeMethod(m_page, "leave");
}

void WebEngineSeat::start(WebView *view)
{
    if (m_page)
        return;
    QQmlComponent page(qmlEngine(this), QUrl(QStringLiteral("qrc:/qml/Zoderi/Looks/WebEnginePage.qml")));
    if (page.isReady())
        m_page = page.createWithInitialProperties({{"owner", QVariant::fromValue(view)}, {"parent", QVariant::fromValue<QQuickItem *>(this)}});
    if (!m_page) {
        qWarning("%s", qPrintable(page.errorString()));
        return view->pageDied();
    }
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
