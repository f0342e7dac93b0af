#include "platform/Http.h"
#include "platform/Url.h"
#include <QJsonDocument>
#include <QUuid>

static QString textOf(const QVariant &value)
{
    return value.metaType().id() == QMetaType::Bool ? QString::number(value.toInt()) : value.toString();
}

// Lists and dictionaries become several fields: "name[]", "name[key]".
static void flatten(const QString &name, const QVariant &value, QList<std::pair<QString, QString>> &fields)
{
    switch (value.metaType().id()) {
    case QMetaType::QVariantMap: {
        const QVariantMap map = value.toMap();
        for (auto i = map.cbegin(); i != map.cend(); ++i)
            flatten(name.isEmpty() ? i.key() : name + '[' + i.key() + ']', i.value(), fields);
        break;
    }
    case QMetaType::QVariantList:
    case QMetaType::QStringList:
        for (const QVariant &item : value.toList())
            flatten(name + "[]", item, fields);
        break;
    default:
        fields.append({name, textOf(value)});
    }
}

static QByteArray formEncoded(const QVariantMap &parameters)
{
    QList<std::pair<QString, QString>> fields;
    flatten({}, parameters, fields);
    QByteArray text;
    for (const auto &[name, value] : fields) {
        if (!text.isEmpty())
            text += '&';
        text += QUrl::toPercentEncoding(name) + '=' + QUrl::toPercentEncoding(value);
    }
    return text;
}

void MultipartForm::append(const QString &name, const QByteArray &value) { parts.append({name, value, {}, {}}); }

void MultipartForm::append(const QString &name, const QByteArray &data, const QString &fileName,
                           const QByteArray &mimeType)
{
    parts.append({name, data, fileName, mimeType});
}

HttpManager::HttpManager(const QUrl &baseUrl) : baseUrl(baseUrl) {}

HttpManager::~HttpManager() = default;

Url HttpManager::resolved(const QString &url) const
{
    QUrl base = baseUrl;
    if (!base.path().endsWith('/'))
        base.setPath(base.path() + '/');                // its last folder counts
    return urlFromText(url, base.isRelative() ? QUrl() : base);
}

HttpRequest HttpManager::request(const QByteArray &method, const Url &url, const QVariantMap &parameters,
                                 Serializer how) const
{
    HttpRequest request;
    request.method = method.toUpper();
    request.url = url;
    if (request.method == "GET" || request.method == "HEAD" || request.method == "DELETE") {
        if (!parameters.isEmpty()) {
            const QString query = url.query(QUrl::FullyEncoded);
            request.url.setQuery((query.isEmpty() ? query : query + '&') + formEncoded(parameters), QUrl::StrictMode);
        }
    } else if (how == Json) {
        request.setHeader("Content-Type", "application/json");
        request.body = QJsonDocument::fromVariant(parameters).toJson(QJsonDocument::Compact);
    } else {
        request.setHeader("Content-Type", "application/x-www-form-urlencoded; charset=utf-8");
        request.body = formEncoded(parameters);
    }
    return request;
}

// A name stands between double quotes in a part's header and may not leave them.
static QByteArray quoted(const QString &name)
{
    return '"' + name.toUtf8().replace('"', "%22").replace('\r', "%0D").replace('\n', "%0A") + '"';
}

HttpRequest HttpManager::multipartRequest(const QByteArray &method, const Url &url, const QVariantMap &parameters,
                                          const std::function<void(MultipartForm &)> &construct) const
{
    MultipartForm form;
    QList<std::pair<QString, QString>> fields;
    flatten({}, parameters, fields);
    for (const auto &[name, value] : fields)
        form.append(name, value.toUtf8());
    if (construct)
        construct(form);

    const QByteArray boundary = "Boundary-" + QUuid::createUuid().toByteArray(QUuid::WithoutBraces).toUpper();
    HttpRequest request;
    request.method = method.toUpper();
    request.url = url;
    request.setHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
    for (const MultipartForm::Part &part : form.parts) {
        request.body += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + quoted(part.name);
        if (!part.fileName.isEmpty())
            request.body += "; filename=" + quoted(part.fileName);
        if (!part.mimeType.isEmpty())
            request.body += "\r\nContent-Type: " + part.mimeType;
        request.body += "\r\n\r\n" + part.data + "\r\n";
    }
    request.body += "--" + boundary + "--\r\n";
    return request;
}
