/*
 * Keeps the troubles that are switched on for paths or nodes and works them into answers. set()
 * merges new ones into a map, met() picks those that fit a request and counts down their uses, and
 * the two static methods act on one fault at a time: inPlace() may answer instead of the call,
 * applyTo() alters an answer that exists. The map is shared under m_lock, while the atomic m_none
 * mirrors its emptiness, so that a request takes no lock while nothing is switched on.
 */
#include "Faults.h"
#include <QJsonArray>
#include <QJsonDocument>
#include <thread>

void Faults::set(const QJsonObject &faults)
{
    const std::lock_guard guard(m_lock);
    // An empty object clears the map; a filled one merges, so places it doesn't name keep their
    // faults.
    if (faults.isEmpty())
        m_faults.clear();
    for (auto fault = faults.begin(); fault != faults.end(); ++fault) {
        if (fault->isObject())
            m_faults[fault.key()] = fault->toObject();
        else
            m_faults.erase(fault.key());
    }
    m_none = m_faults.empty();
}

QList<QJsonObject> Faults::met(const Request &request)
{
    if (m_none)
        return {};
    const QString path = QString::fromUtf8(request.path), node = QString::fromUtf8(request.node);
    QList<QJsonObject> met;
    const std::lock_guard guard(m_lock);
    for (auto entry = m_faults.begin(); entry != m_faults.end();) {
        auto &[place, fault] = *entry;
        const bool hit = place == path || place == node || (place.endsWith('*') && path.startsWith(place.chopped(1)));
        if (hit)
            met.append(fault);
        const int times = fault["times"].toInt();
        if (hit && times > 0)
            fault["times"] = times - 1;
        // With "times" 2 the first hit stores 1 and the second erases the entry; without "times"
        // the count is 0 and the fault stays.
        entry = hit && times == 1 ? m_faults.erase(entry) : std::next(entry);
    }
    m_none = m_faults.empty();
    return met;
}

std::optional<Response> Faults::inPlace(const QJsonObject &fault)
{
    if (const int delay = fault["delay"].toInt())
        std::this_thread::sleep_for(std::chrono::milliseconds(delay));
    Response response;
    response.drop = fault["drop"].toBool();
    response.status = fault["status"].toInt(200);
    if (response.drop || response.status != 200) {
        response.body = fault["body"].toString().toUtf8();
        return response;
    }
    return std::nullopt;
}

static QJsonValue changed(const QJsonValue &from, const QStringList &path, const QJsonValue &value)
{
    if (path.isEmpty())
        return value;
    if (from.isArray()) {
        QJsonArray list = from.toArray();
        const int index = path.first().toInt();
        if (index >= 0 && index < list.size())
            list[index] = changed(list[index], path.sliced(1), value);
        return list;
    }
    // A missing or scalar level turns into an empty object here, so "data.feedback.switcher"
    // builds the levels it doesn't find.
    QJsonObject object = from.toObject();
    if (value.isNull() && path.size() == 1)
        object.remove(path.first());
    else
        object[path.first()] = changed(object[path.first()], path.sliced(1), value);
    return object;
}

void Faults::applyTo(Response &response, const QJsonObject &fault)
{
    if (const QJsonObject values = fault["values"].toObject(); !values.isEmpty()) {
        QJsonValue body = QJsonDocument::fromJson(response.body).object();
        for (auto value = values.begin(); value != values.end(); ++value)
            body = changed(body, value.key().split('.'), *value);
        response.body = QJsonDocument(body.toObject()).toJson(QJsonDocument::Compact);
    }
    // This comes after the values, so "half" cuts the JSON that they have already changed.
    if (const QString body = fault["body"].toString(); body == "half") {
        response.body.truncate(response.body.size() / 2);
    } else if (body == "html") {
        response.body = "<html><body><h1>502 Bad Gateway</h1></body></html>";
        response.type = "text/html";
        response.file.clear();
    } else if (body == "huge") {
        response.body = R"({"err_code":200,"err_msg":"","data":")" + QByteArray(50 * 1024 * 1024, 'x') + R"("})";
    } else if (body == "empty") {
        response.body.clear();
    } else if (!body.isEmpty()) {
        response.body = body.toUtf8();
    }
    if (fault.contains("stall"))
        response.stall = fault["stall"].toInteger();
    if (fault.contains("cut"))
        response.cut = fault["cut"].toInteger();
    if (fault.contains("size"))
        response.size = fault["size"].toInteger();
    // These flags are combined rather than set: of several faults on one request, a later one
    // can't undo what an earlier one switched.
    response.isChanged |= fault["changed"].toBool();
    response.ignoresRanges |= !fault["ranges"].toBool(true);
    response.tellsLength &= fault["length"].toBool(true);
    response.tellsVersion &= fault["version"].toBool(true);
    if (fault.contains("contentRange"))
        response.contentRange = fault["contentRange"].toString().toUtf8();
    if (fault.contains("rate"))
        response.rate = fault["rate"].toInteger();
}
