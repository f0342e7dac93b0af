#include "Accounts.h"
#include "Calls.h"
#include "Catalogue.h"
#include "Live.h"
#include "Reply.h"
#include <QJsonDocument>
#include <QUrl>

static QByteArray listOfRooms()
{
    QJsonArray rooms;
    for (const LiveItem &live : liveItems()) {
        if (live.kind == LiveItem::Room)
            rooms.append(QJsonObject{{"name", live.name}, {"desc", live.facts["desc"]}, {"parameters", live.roomParameters()}});
    }
    return QJsonDocument(rooms).toJson(QJsonDocument::Compact);
}

// The web pages of catalogue/pages. "{name}" in one becomes the parameter of that name; a page that has no file of its
// own is "other.html".
static Response webPage(const QString &name, const Request &request)
{
    QByteArray page = catalogueText("pages/" + name + ".html");
    if (page.isEmpty())
        page = catalogueText("pages/other.html");
    if (name == "room")
        page.replace("{rooms}", listOfRooms());
    page.replace("{page}", name.toHtmlEscaped().toUtf8());
    const QJsonArray stars = name == "star" ? catalogue("stars")["stars"].toArray() : QJsonArray();
    for (const QJsonValue &star : stars) {
        for (const QString &fact : star["id"].toInteger() == request.number("id") ? stars[0].toObject().keys() : QStringList())
            page.replace('{' + fact.toUtf8() + '}', star[fact].toString("未知").toHtmlEscaped().toUtf8());
    }
    for (qsizetype at = 0; (at = page.indexOf("{=", at)) >= 0;) {
        const qsizetype end = page.indexOf('}', at);
        const QByteArray value = request[QString::fromUtf8(page.mid(at + 2, end - at - 2))].toHtmlEscaped().toUtf8();
        page.replace(at, end + 1 - at, value);
        at += value.size();
    }
    return text(page);
}

Response namedPage(const Request &request)
{
    const QString file = QString::fromUtf8(request.path.split('/').last());
    if (file.endsWith(".css") || file.endsWith(".js"))
        return text(catalogueText("pages/" + file), file.endsWith(".js") ? "text/javascript; charset=utf-8" : "text/css");
    return webPage(file.section('.', 0, 0), request);
}

Response purchasePage(const Request &request) { return webPage("pay", request); }

// The text that tells a real connection from a captive one.
Response sniffer(const Request &)
{
    return text(
        catalogue("configuration")["netSniffer"].toObject()["keyword"].toString().toUtf8() + "\n", "text/plain");
}

// By the carrier's network code: "01" has a data pack to offer, "00" nothing, the others aren't served.
Response dataPack(const Request &request)
{
    Response response = refusal(404, "没有适合的流量包");
    if (request["code"] == "00")
        response = success("");
    if (request["code"] == "01")
        response =
            success(QJsonObject{{"title", "开通定向流量包，全站视频免流量"}, {"url", "{service}/pages/datapack"}});
    response.type = "text/html; charset=utf-8";
    return response;
}

// The picture on the screen at launch, and those of the player and the lists while they load.
Response launchAd(const Request &) { return success(catalogue("ads")["launch"]); }

Response loadingPictures(const Request &) { return success(catalogue("ads")["loading"]); }

// The film's "ads" names the document in catalogue/ads; members see none. Ad requests have no ticket but say who watches.
Response playerAds(const Request &request)
{
    QHash<QString, QString> about;
    for (const QString &part : request["v"].split('&'))
        about.insert(part.section('=', 0, 0), part.section('=', 1));
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    const QJsonObject viewer = QJsonDocument::fromJson(request["p"].toUtf8())["u"].toObject();
    const User *user = accounts.find(viewer["acid"].toInteger());
    const QString name = user && user->isMember() ? "member" : about.value("ads", "two");
    const QByteArray document = catalogueText("ads/" + name + ".xml");
    return document.isEmpty() ? text(catalogueText("ads/none.xml")) : text(document);
}

Response wrappedAds(const Request &request)
{
    const QByteArray document = catalogueText("ads/" + QString::fromUtf8(request.path.split('/').last()));
    return document.isEmpty() ? text("no such document\n", "text/plain", 404)
                              : text(document, request.path.endsWith(".gif") ? "image/gif" : "text/xml; charset=utf-8");
}
