#include "WebPages/Bridge/WebViewDelegate.h"
#include "BaseKit/Value.h"
#include "platform/Log.h"
#include "platform/UserDefaults.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <QRegularExpression>

// A text as a script writes it.
static QString scriptLiteral(const QString &value)
{
    QString literal(u'\'');
    for (const QChar sign : value) {
        if (sign == u'\'' || sign == u'\\')
            literal += u'\\';
        if (sign < u' ' || sign == u'\u2028' || sign == u'\u2029')
            literal += QStringLiteral("\\u%1").arg(int(sign.unicode()), 4, 16, QLatin1Char('0'));
        else
            literal += sign;
    }
    return literal + u'\'';
}

// It will run as code: anything but a name is none.
static QString callbackNamedBy(const QJsonValue &member)
{
    static const QRegularExpression name(QRegularExpression::anchoredPattern(QStringLiteral("[A-Za-z0-9_$.]{1,200}")));
    return name.match(member.toString()).hasMatch() ? member.toString() : QString();
}

static bool isBridgeCall(const QJsonDocument &payload)
{
    const auto isAbsentOr = [&](const char *member, QJsonValue::Type type) {
        const QJsonValue value = payload[QLatin1String(member)];
        return value.isUndefined() || value.isNull() || value.type() == type;
    };
    return payload.isObject() && isAbsentOr("functionname", QJsonValue::String) && isAbsentOr("args", QJsonValue::Array)
        && isAbsentOr("success", QJsonValue::String) && isAbsentOr("error", QJsonValue::String);
}

WebViewDelegate::WebViewDelegate(WebView *webView, WebViewInterface *webInterface) : webView(webView), webInterface(webInterface)
{
    webView->delegate = this;
}

bool WebViewDelegate::processURL(const QString &url)
{
    const QLatin1String prefix("js2ios://");
    if (!url.startsWith(prefix, Qt::CaseInsensitive))
        return webInterface && webInterface->webViewShouldStartLoadWithURL(url);
    const QJsonDocument call = QJsonDocument::fromJson(QByteArray::fromPercentEncoding(url.mid(prefix.size()).toUtf8()));
    if (!isBridgeCall(call)) {
        LogError("WebView|", "Error parsing JSON for the url " + url.left(1000));
    } else if (!call["functionname"].isString()) {
        LogError("WebView|", "Missing function name");
    } else {
        const QString success = callbackNamedBy(call["success"]);
        if (!success.isEmpty()) {
            UserDefaults::set("successCallback", success);
            m_lastNamed = {webView->caller(), success};
        }
        callFunction(call["functionname"].toString(), call["args"].toArray().toVariantList(), success, callbackNamedBy(call["error"]));
    }
    return false;
}

void WebViewDelegate::callFunction(const QString &name, const QVariantList &args, const QString &onSuccess, const QString &onError)
{
    static const QStringList askingATouch{"login", "jumppage", "getiap", "vipauth", "jumpotherapp", "changevideo", "sendtoclipboard"};
    if (!webInterface || (askingATouch.contains(name.toLower()) && !webView->mayOpen()))
        return;
    Error error;
    const QVariant result = webInterface->processFunctionFromJS(name, args, &error);
    if (error)
        callErrorCallback({webView->caller(), onError}, error.description);
    else if (result.isValid())
        callSuccessCallback({webView->caller(), onSuccess}, result, name);
}

void WebViewDelegate::callSuccessCallback(const PageCallback &callback, const QVariant &retValue, const QString &function)
{
    if (callback.name.isEmpty())
        LogInfo("WebView|", QStringLiteral("Result of function %1 = %2").arg(function.left(200), text(retValue).left(1000)));
    else
        webView->answer(callback.document, QStringLiteral("%1(%2);").arg(callback.name, scriptLiteral(text(retValue))));
}

// A message in JSON arrives as an object, any other as a text.
void WebViewDelegate::callErrorCallback(const PageCallback &callback, const QString &message)
{
    const bool isJson = !QJsonDocument::fromJson(message.toUtf8()).isNull();
    if (callback.name.isEmpty())
        LogError("WebView|", message.left(1000));
    else
        webView->answer(callback.document, QStringLiteral("%1(%2);").arg(callback.name, isJson ? message : scriptLiteral(message)));
}

void WebViewDelegate::createError(Error *error, const QString &message)
{
    if (error)
        *error = {QStringLiteral("JSiOSBridgeError"), -1, message, {}};
}

void WebViewDelegate::createError(Error *error, int code, const QString &message)
{
    const QJsonDocument coded(QJsonObject{{"code", code}, {"message", message}});
    createError(error, QString::fromUtf8(coded.toJson(QJsonDocument::Compact)));
}

PageCallback WebViewDelegate::successCallback() const
{
    return m_lastNamed.document == webView->caller() ? m_lastNamed : PageCallback{webView->caller(), {}};
}

void WebViewDelegate::webViewDidStartLoad()
{
    if (webInterface)
        webInterface->webViewDidStartLoad();
}

void WebViewDelegate::webViewDidFinishLoad()
{
    if (webInterface)
        webInterface->webViewDidFinishLoad();
}

void WebViewDelegate::webViewDidFailLoad()
{
    if (webInterface)
        webInterface->webViewDidFailLoad();
}
