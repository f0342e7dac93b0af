#include "Accounts.h"
#include "Calls.h"
#include "Catalogue.h"
#include "Live.h"
#include "Reply.h"
#include "Titles.h"
#include <QUuid>

// A film or an event costs what the catalogue says; membership is in products.json.
static QString priceOf(qint64 id)
{
    if (const Video video = findVideo(id))
        return video.title->facts["price"].toString();
    const LiveItem *live = findLive(id);
    return live ? live->facts["price"].toString() : QString();
}

static QJsonArray singleProduct(qint64 id)
{
    const QString price = priceOf(id);
    if (price.isEmpty())
        return {};
    return {QJsonObject{{"productId", "zoderi.single." + price.section('.', 0, 0)}, {"productPrice", price},
        {"productLimit", "48小时"}, {"productDesc", "购买后48小时内不限次数观看"}, {"selectName", "单片购买"},
        {"productType", "Single"}}};
}

Response products(const Request &request)
{
    const QJsonObject written = catalogue("products");
    const QString type = request["iapType"];
    const QJsonArray single = type == "VIPOnly" ? QJsonArray() : singleProduct(request.number("videoId"));
    QJsonArray offered = written["products"].toArray();
    if (!single.isEmpty()) {
        const QJsonObject item{{"categoryName", "单片购买"}, {"list", single}};
        type == "SingleFirst" ? offered.prepend(item) : offered.append(item);
    }
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    const User *user = accounts.signedIn(request);
    const bool isMember = user && user->isMember();
    return success(QJsonObject{{"title", written["title"]}, {"picUrl", written["picUrl"]}, {"products", offered},
        {"protocolName", written["protocolName"]}, {"protocolURL", written["protocolURL"]}, {"needPay", int(!isMember)},
        {"userInfo",
            QJsonObject{
                {"userDes",
                    isMember ? "会员有效期至 " + user->memberUntil.toString(Qt::ISODate) : QString("您还不是会员")},
                {"isVip", int(isMember)}}}});
}

struct Order
{
    qint64 uid, videoId;
    QString productId;
    bool isDone = false;
};
static QHash<QString, Order> orders; // with the accounts' lock

// Months of membership, or 0 when it isn't one.
static int months(const QString &productId)
{
    for (const QJsonValue &category : catalogue("products")["products"].toArray()) {
        for (const QJsonValue &product : category["list"].toArray()) {
            if (product["productId"] == productId)
                return product["months"].toInt();
        }
    }
    return 0;
}

Response order(const Request &request)
{
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    const User *user = accounts.signedIn(request);
    if (!user)
        return signedOut();
    const QString product = request["productId"];
    if (!months(product) && singleProduct(request.number("videoId")).first()["productId"] != product)
        return refusal(10002, "商品不存在");
    const QString id = "ZD" + QUuid::createUuid().toString(QUuid::Id128).left(16).toUpper();
    orders[id] = {user->uid, request.number("videoId"), product};
    return success(QJsonObject{{"orderId", id}});
}

// A receipt is taken once; sent again it is confirmed again and gives nothing more.
Response proveReceipt(const Request &request)
{
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    User *user = accounts.signedIn(request);
    if (!user)
        return signedOut();
    const auto order = orders.find(request["orderId"]);
    if (order == orders.end() || order->uid != user->uid || request["receipt"].isEmpty())
        return refusal(10009, "订单验证失败");
    if (!order->isDone) {
        order->isDone = true;
        if (const int bought = months(order->productId))
            user->memberUntil = std::max(user->memberUntil, QDate::currentDate()).addMonths(bought);
        else
            user->bought.insert(order->videoId);
    }
    return success(QJsonObject());
}

Response useCoupon(const Request &request)
{
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    User *user = accounts.signedIn(request);
    if (!user)
        return signedOut();
    if (user->coupons < 1)
        return refusal(10008, "您没有可用的观影券");
    const LiveItem *event = findEventOfCamera(request.number("videoId"));
    const qint64 id = event ? event->id : request.number("videoId");
    if (priceOf(id).isEmpty())
        return refusal(10002, "该影片不支持使用观影券");
    --user->coupons;
    user->bought.insert(id);
    return success("成功使用观影券");
}

static QJsonObject line(const QString &title, const QString &subtitle, int status, const QString &time)
{
    return {{"mainTitle", title}, {"subTitle", subtitle}, {"status", status}, {"time", time}};
}

Response membership(const Request &request)
{
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    const User *user = accounts.signedIn(request);
    if (!user)
        return signedOut();
    QJsonArray lines;
    if (user->memberUntil.isValid())
        lines.append(line("会员", "全站会员特权", int(user->isMember()), user->memberUntil.toString(Qt::ISODate)));
    for (const qint64 id : user->bought)
        lines.append(line(findVideo(id) ? findVideo(id).name()
                : findLive(id)          ? findLive(id)->name
                                        : QString(),
            "单片购买", 1, QDate::currentDate().toString(Qt::ISODate)));
    return success(QJsonObject{{"type", 1}, {"ticketCount", user->coupons},
        {"lastExpirdTime", user->memberUntil.toString(Qt::ISODate)}, {"list", page(lines, request)}});
}

Response coupons(const Request &request)
{
    Accounts &accounts = Accounts::shared();
    const std::lock_guard guard(accounts.lock);
    const User *user = accounts.signedIn(request);
    if (!user)
        return signedOut();
    const QString until = QDate::currentDate().addMonths(1).toString(Qt::ISODate);
    QJsonArray lines;
    for (int i = 0; i < user->coupons; ++i)
        lines.append(line("观影券", "可兑换任意一部付费影片", 1, until));
    return success(QJsonObject{{"type", 2}, {"ticketCount", user->coupons},
        {"lastExpirdTime", user->coupons ? until : ""}, {"list", page(lines, request)}});
}

Response memberLibraries(const Request &)
{
    QJsonArray videos;
    for (const Title &title : titles()) {
        if (title.facts["access"] == "member" || title.facts["access"] == "paid")
            videos.append(QJsonObject{{"name", title.name}, {"image", title.poster()}, {"tag", title.updateText()},
                {"icon", "{service}/pictures/icon/vip.png"}, {"videoId", QString::number(title.videoId(1))},
                {"publishTime", QString::number(title.facts["year"].toInt())}});
    }
    return success(QJsonObject{{"typeId", 3}, {"splitItem", ""}, {"channelName", "会员影院"},
        {"picUrl", "{service}/pictures/banner/1001.jpg"}, {"videoDetailData", videos}});
}
