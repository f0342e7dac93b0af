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
    explicit WebEngineSeat(QQuickItem *parent = nullptr) : QQuickItem(parent) { setFiltersChildMouseEvents(true); }
    ~WebEngineSeat() override;
    Q_INVOKABLE void start(WebView *view);              // once
protected:
    bool childMouseEventFilter(QQuickItem *item, QEvent *event) override;
private:
    QPointer<WebView> m_view;
    QPointer<QObject> m_page;
    quint64 m_lastPress = 0;                            // by the events' clock
};
