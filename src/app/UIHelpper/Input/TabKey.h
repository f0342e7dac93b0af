#pragma once
#include <QPointer>
#include <QQuickItem>

// Filters a window's events, so that the Tab key follows the eye.
class TabKey : public QObject
{
public:
    using QObject::QObject;
protected:
    bool eventFilter(QObject *window, QEvent *event) override;
private:
    QList<QPointer<QQuickItem>> m_buttons;              // that had the focus when a key was pressed, the latest last
};
