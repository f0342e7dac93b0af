#pragma once
#include "WebPages/Engine/WebView.h"
#include <QDeadlineTimer>
#include <QEventLoop>
#include <QTest>
#include <QTimer>

// For tests with web pages; the view must be on display in a FaceWindow.

// QTest's own waiting sleeps between its rounds and starves the engine.
inline bool waitInLoop(const std::function<bool()> &condition, int milliseconds = 30000)
{
    for (const QDeadlineTimer limit(milliseconds); !condition();) {
        if (limit.hasExpired())
            return false;
        QEventLoop loop;
        QTimer::singleShot(10, &loop, &QEventLoop::quit);
        loop.exec();
    }
    return true;
}
#define WEB_VERIFY(condition) QVERIFY2(waitInLoop([&] { return bool(condition); }), #condition)
#define WEB_COMPARE(actual, expected) do { waitInLoop([&] { return (actual) == (expected); }); QCOMPARE(actual, expected); } while (false)

// Runs a script in the page and gives its result.
inline QVariant inPage(WebView *view, const QString &script)
{
    const auto result = std::make_shared<std::optional<QVariant>>();
    view->evaluate(script, [result](const QVariant &value) { *result = value; });
    waitInLoop([&] { return result->has_value(); }, 10000);
    return result->value_or(QVariant());
}

// Until a document whose address contains `part` is there, whole.
inline bool waitForPage(WebView *view, const QString &part = "http")
{
    return waitInLoop([&] { return inPage(view, "document.readyState === 'complete' ? location.href : ''").toString().contains(part); });
}

// Calls the bridge from the page; `args` is a script's list. What the page is answered is added to its `heard`.
inline void callBridge(WebView *view, const QString &function, const QString &args = "[]")
{
    view->evaluate(QStringLiteral("window.heard ||= []; window.hear = answer => heard.push(answer); location.href = 'js2ios://' + "
                                  "encodeURIComponent(JSON.stringify({functionname: '%1', args: %2, success: 'hear'}))").arg(function, args));
}
inline QStringList heardByPage(WebView *view) { return inPage(view, "window.heard").toStringList(); }     // after the calls so far
