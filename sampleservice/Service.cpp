#include "Service.h"
#include "Audience.h"
#include "Reply.h"
#include "Routes.h"
#include <QJsonDocument>

Response Service::answer(Request &request)
{
    if (request.path == "/_log") {
        if (request.method == "DELETE")
            m_log.clear();
        return text(m_log.lines(), "application/x-ndjson; charset=utf-8");
    }
    if (request.path == "/_set") {
        const QJsonDocument faults = QJsonDocument::fromJson(request.body);
        if (!faults.isObject())
            return text("a JSON object is wanted\n", "text/plain", 400);
        QJsonObject wishes = faults.object();
        const QJsonValue barrage = wishes.take("barrage");
        if (barrage.isObject())
            Audience::shared().set(barrage.toObject());
        if (!barrage.isObject() || !wishes.isEmpty())
            m_faults.set(wishes);
        return json({});
    }

    const QList<QJsonObject> faults = m_faults.met(request);
    m_log.add(request);                                 // whoever waits for it may then change the faults
    for (const QJsonObject &fault : faults) {
        if (std::optional<Response> response = Faults::inPlace(fault))
            return *response;
    }
    request.readParameters();
    Response response = route(request);
    if (response.file.isEmpty()) {
        const QByteArray host = request.header("Host");
        response.body.replace("{service}", "http://" + (host.isEmpty() ? request.node : host));
    }
    for (const QJsonObject &fault : faults)
        Faults::applyTo(response, fault);
    return response;
}
