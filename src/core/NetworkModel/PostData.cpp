#include "NetworkModel/PostData.h"
#include "BaseKit/Value.h"
#include <QUuid>

static QByteArray newBoundary() { return "Boundary-" + QUuid::createUuid().toByteArray(QUuid::WithoutBraces).toUpper(); }

static QByteArray disposition(const QByteArray &boundary, const QString &name)
{
    return "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + name.toUtf8() + '"';
}

static QByteArray formFields(const QByteArray &boundary, const QVariantMap &fields)
{
    QByteArray body;
    for (auto [name, value] : fields.asKeyValueRange())
        if (name != QLatin1String("pic"))
            body += disposition(boundary, name) + "\r\n\r\n" + text(value).toUtf8() + "\r\n";
    return body;
}

static void setBody(HttpRequest &request, const QByteArray &contentType, const QByteArray &body)
{
    request.body = body;
    request.setHeader("Content-Type", contentType);
    request.setHeader("Content-Length", QByteArray::number(body.size()));
}

void appendPostData(HttpRequest &request, const QVariantMap &fields)
{
    const QByteArray boundary = newBoundary();
    setBody(request, "multipart/form-data; charset=utf-8; boundary=" + boundary,
            formFields(boundary, fields) + "--" + boundary + "--");
}

void appendImageAndFormData(HttpRequest &request, const QByteArray &jpeg, const QString &name, const QVariantMap &fields)
{
    const QByteArray boundary = newBoundary();
    setBody(request, "multipart/form-data;boundary=" + boundary,
            formFields(boundary, fields) + disposition(boundary, name)
                + "; filename=\"image.jpg\"\r\nContent-Type: image/jpeg\r\n\r\n" + jpeg + "\r\n--" + boundary + "--");
}

void appendImageData(HttpRequest &request, const QByteArray &jpeg, const QString &name)
{
    const QByteArray boundary = newBoundary();
    request.setHeader("Content-Type", "multipart/form-data; boundary=" + boundary);
    request.body += disposition(boundary, name) + "; filename=\"image.jpeg\"\r\nContent-Length: " + QByteArray::number(jpeg.size())
        + "\r\nContent-Type: image/jpeg\r\n\r\n" + jpeg + "\r\n--" + boundary + "--\r\n";
}
