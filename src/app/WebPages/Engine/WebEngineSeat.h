#pragma once
#include "WebPages/Engine/WebView.h"
#include <QQuickItem>

// Where a web view's looks have the engine's page. That belongs to the window, since it outlasts them by its last script,
// and the engine crashes on an answer for a page whose QML context has gone.
class WebEngineSeat : public QQuickItem
{
    Q_OBJECT
    QML_ELEMENT
public:
    using QQuickItem::QQuickItem;
    ~WebEngineSeat() override;
    Q_INVOKABLE void start(WebView *view);              // once
private:
    QPointer<QObject> m_page;
};
