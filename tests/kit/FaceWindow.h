#pragma once
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Views/Looks.h"
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickView>
#include <QtTest>

// What the web engine needs before there is an application, should a view come to show a page.
inline const bool isReadyForWebPages = (QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts), true);

// A window that shows one view by its looks, for tests that look and tap.
class FaceWindow : public QQuickView
{
public:
    explicit FaceWindow(QObject *view, const QSize &size = {375, 667})
    {
        prepareLooks(*engine());
        setResizeMode(SizeRootObjectToView);
        resize(size);
        QQmlComponent face(engine());
        face.setData("import QtQuick\nimport Zoderi.UIHelpper as App\nApp.Face {}", {});
        QObject *root = face.createWithInitialProperties({{"of", QVariant::fromValue(view)}});
        if (!root)
            qFatal("%s", qPrintable(face.errorString()));
        setContent({}, nullptr, root);
        installEventFilter(&KeyWindow::shared());       // as the application's window
        show();
    }
    // What is on display by its objectName, list rows included.
    QQuickItem *shown(const QString &name) const
    {
        return shown(rootObject(), [&](const QQuickItem *item) { return item->objectName() == name; });
    }
    QQuickItem *faceOf(const QObject *view) const
    {
        return shown(rootObject(), [&](const QQuickItem *item) { return item->property("of").value<QObject *>() == view; });
    }
    bool tap(const QString &name)
    {
        QQuickItem *item = shown(name);
        if (item)
            QTest::mouseClick(this, Qt::LeftButton, {}, item->mapToScene(item->boundingRect().center()).toPoint());
        return item;
    }
    void click(const QPointF &place, quint64 time)      // ms; two near each other are a double click
    {
        for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            QMouseEvent event(type, place, mapToGlobal(place), Qt::LeftButton, Qt::LeftButton, {});
            event.setTimestamp(time);
            QCoreApplication::sendEvent(this, &event);
        }
    }
    void touch(const QPoint &place)                     // with a fingertip, which rolls
    {
        static QPointingDevice *const screen = QTest::createTouchDevice();
        QTest::touchEvent(this, screen).press(0, place);
        QTest::touchEvent(this, screen).move(0, place + QPoint(1, 1));
        QTest::touchEvent(this, screen).release(0, place + QPoint(1, 1));
    }
private:
    // The web engine's items carry no type information.
    __attribute__((no_sanitize("vptr"))) static QQuickItem *shown(QQuickItem *item, const std::function<bool(const QQuickItem *)> &isIt)
    {
        if (!item->isVisible())
            return nullptr;
        if (isIt(item))
            return item;
        const QList<QQuickItem *> children = item->childItems();
        for (auto child = children.rbegin(); child != children.rend(); ++child)     // the topmost first
            if (QQuickItem *found = shown(*child, isIt))
                return found;
        return nullptr;
    }
};
