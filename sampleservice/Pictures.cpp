#include "Pictures.h"
#include "Accounts.h"
#include "Catalogue.h"
#include "Live.h"
#include "Reply.h"
#include "Titles.h"
#include "calls/Calls.h"
#include <QBuffer>
#include <QLinearGradient>
#include <QPainter>
#include <QPainterPath>
#include <QRandomGenerator>

static void write(QPainter &painter, const QRectF &place, const QString &text, qreal size, bool isBold)
{
    QFont font("Noto Sans CJK SC");
    font.setPixelSize(std::max(8, int(size)));
    font.setBold(isBold);
    const qreal width = QFontMetricsF(font).horizontalAdvance(text);
    if (width > place.width())
        font.setPixelSize(std::max(8, int(size * place.width() / width)));
    painter.setFont(font);
    painter.setPen(QColor(0, 0, 0, 110));
    painter.drawText(place.translated(size / 18, size / 18), Qt::AlignLeft | Qt::AlignVCenter, text);
    painter.setPen(Qt::white);
    painter.drawText(place, Qt::AlignLeft | Qt::AlignVCenter, text);
}

QImage drawn(const Scene &scene, QSize size)
{
    QImage image(size, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    const qreal width = size.width(), height = size.height();
    QRandomGenerator random(scene.seed);

    QLinearGradient sky(0, 0, 0, height);
    sky.setColorAt(0, scene.colour.darker(130));
    sky.setColorAt(0.65, scene.colour.lighter(170));
    painter.fillRect(image.rect(), sky);
    // The moon keeps clear of the words: below them on an upright picture, else beside them.
    const QRectF free = height > width ? QRectF(0.2, 0.36, 0.6, 0.1) : QRectF(0.86, 0.2, 0.04, 0.25);
    painter.setBrush(QColor(255, 244, 214, 210));
    painter.drawEllipse(QPointF(width * (free.x() + free.width() * random.generateDouble()),
                            height * (free.y() + free.height() * random.generateDouble())),
        height * 0.09, height * 0.09);
    for (int hill = 0; hill < 4; ++hill) {
        const qreal base = height * (0.48 + 0.13 * hill), swing = height * (0.07 + 0.05 * random.generateDouble());
        const qreal phase = 6.28 * random.generateDouble(), waves = 1.5 + 2 * random.generateDouble();
        QPainterPath path(QPointF(0, height));
        for (int step = 0; step <= 40; ++step) {
            const qreal x = step / 40.0;
            path.lineTo(x * width,
                base + swing * std::sin(phase + waves * x * 4) + swing / 3 * std::sin(phase * 3 + waves * x * 11));
        }
        path.lineTo(width, height);
        painter.setBrush(scene.colour.darker(110 + hill * 45));
        painter.drawPath(path);
    }
    const qreal line = std::min(width / 7, height / 6), margin = width * 0.06;
    write(painter, QRectF(margin, scene.top * line, width * 0.74, 1.3 * line), scene.title, line, true);
    write(painter, QRectF(margin, (scene.top + 1.4) * line, width * 0.74, 0.6 * line), scene.caption, line * 0.42, false);
    return image;
}

// Someone before a plain wall: 1 a man, 2 a woman.
static QImage portrait(uint seed, int gender)
{
    QRandomGenerator random(seed);
    const auto pick = [&](std::initializer_list<QColor> colours) { return colours.begin()[random.bounded(int(colours.size()))]; };
    QImage image(300, 300, QImage::Format_RGB32);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    QLinearGradient wall(0, 0, 0, 300);
    const QColor colour = QColor::fromHsv(int(seed * 47 % 360), 90, 200);
    wall.setColorAt(0, colour.lighter(120));
    wall.setColorAt(1, colour);
    painter.fillRect(image.rect(), wall);
    const QColor skin = pick({"#f3cdb0", "#e9b892", "#d9a37c"}), hair = pick({"#2b2320", "#4a3428", "#1d1d22"});
    const bool isLong = gender ? gender == 2 : random.bounded(2) == 1;
    painter.setBrush(hair);
    painter.drawRoundedRect(QRectF(92, 58, 116, isLong ? 170 : 90), 56, 56);
    painter.setBrush(colour.darker(210));
    painter.drawEllipse(QRectF(40, 212, 220, 190));
    painter.setBrush(skin.darker(108));
    painter.drawRoundedRect(QRectF(130, 170, 40, 62), 18, 18);
    painter.setBrush(skin);
    painter.drawEllipse(QRectF(103, 76, 94, 120));
    painter.setBrush(hair);
    painter.drawChord(QRectF(97, 62, 106, 96), 10 * 16, 160 * 16);
    return image;
}

// A mark for a corner, a tab or a badge.
static QImage badge(const QString &text, const QColor &colour)
{
    QImage image(60, 30, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(colour);
    painter.drawRoundedRect(image.rect(), 6, 6);
    QFont font("Noto Sans CJK SC");
    font.setPixelSize(22);
    font.setBold(true);
    painter.setFont(font);
    painter.setPen(Qt::white);
    painter.drawText(image.rect(), Qt::AlignCenter, text);
    return image;
}

// The member's banner above the settings; narrow phones cut its sides.
static QImage memberBanner()
{
    QImage image(828, 110, QImage::Format_RGB32);
    QLinearGradient gold(0, 0, image.width(), 0);
    gold.setColorAt(0, QColor("#f3dcae"));
    gold.setColorAt(1, QColor("#d9ab62"));
    QPainter painter(&image);
    painter.fillRect(image.rect(), gold);
    QFont font("Noto Sans CJK SC");
    font.setPixelSize(30);
    font.setBold(true);
    painter.setFont(font);
    painter.setPen(QColor("#7a5218"));
    painter.drawText(image.rect(), Qt::AlignCenter, "会员特权 · 免广告，大片随心看 ›");
    return image;
}

// A folded corner.
static QImage corner()
{
    QImage image(54, 54, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor("#c38a35"));
    painter.drawPolygon(QPolygonF{{0, 0}, {54, 0}, {54, 54}});
    painter.setPen(QPen(Qt::white, 4, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
    painter.drawPolyline(QPolygonF{{30, 9}, {38, 25}, {46, 9}});
    return image;
}

static QImage picture(const QString &kind, const QString &name)
{
    const qint64 id = name.toLongLong();
    const auto entry = [&](const char *file, const char *list, const char *key = "id") {
        for (const QJsonValue &found : catalogue(file)[list].toArray()) {
            if (found[key].toInteger() == id)
                return found.toObject();
        }
        return QJsonObject();
    };
    if (kind == "icon") {
        for (const QJsonValue &found : catalogue("icons")["icons"].toArray()) {
            if (found["name"] == name)
                return badge(found["text"].toString(), QColor(found["colour"].toString()));
        }
    } else if (const Title *title = kind == "poster" || kind == "square" ? findTitle(id) : nullptr) {
        return drawn({QColor(title->facts["colour"].toString()), uint(id), title->name,
                         title->facts["genre"].toString() + " · " + kindName(title->kind)},
            kind == "square" ? QSize(800, 800) : QSize(300, 420));
    } else if (const Video video = kind == "still" ? findVideo(id) : Video()) {
        return drawn({QColor(video.title->facts["colour"].toString()), uint(id), {}, {}}, {750, 420});
    } else if (const QJsonObject star = kind == "star" ? entry("stars", "stars") : QJsonObject(); !star.isEmpty()) {
        return portrait(uint(id), star["sex"] == "女" ? 2 : 1);
    } else if (const LiveItem *live = kind == "live" ? findLive(id) : nullptr) {
        return drawn({QColor(live->facts["colour"].toString()), uint(id),
                         live->kind == LiveItem::Station ? live->name : QString(), {}}, {750, 420});
    } else if (kind == "channel") {
        return drawn({QColor::fromHsv(int(qAbs(id) * 59 % 360), 190, 190), uint(id), {}, {}}, {150, 150});
    } else if (kind == "upright") {
        const Title *title = findTitle(id);
        return drawn({title ? QColor(title->facts["colour"].toString()) : QColor::fromHsv(int(qAbs(id) * 47 % 360), 150, 130), uint(id), {}, {}},
            {600, 920});
    } else if (const LiveItem *event = kind == "camera" ? findEventOfCamera(id) : nullptr) {
        return drawn({QColor(event->facts["colour"].toString()), uint(id - 1), {}, {}}, {220, 124});
    } else if (kind == "member") {
        return memberBanner();
    } else if (kind == "corner") {
        return corner();
    } else if (kind == "avatar") {
        return portrait(uint(id) + 1000, entry("users", "users", "uid")["gender"].toInt());
    } else if (const QJsonObject ad = kind == "ad" ? entry("ads", "pictures") : QJsonObject(); !ad.isEmpty()) {
        return drawn({QColor(ad["colour"].toString()), uint(id), ad["title"].toString(), ad["caption"].toString()},
            {ad["width"].toInt(600), ad["height"].toInt(500)});
    } else if (kind == "banner") {
        const QJsonObject page = entry("pages", "pages");
        return drawn({QColor(page["colour"].toString("#7a2048")), uint(id), page["title"].toString("精彩不断"),
                         page["desc"].toString()},
            {750, 340});
    }
    return {};
}

// "pictures/KIND/ID.jpg", drawn when first asked for.
Response pictureFile(const Request &request)
{
    static std::mutex lock;
    static QHash<QByteArray, QByteArray> drawnBefore;
    {
        const std::lock_guard guard(lock);
        if (const QByteArray known = drawnBefore.value(request.path); !known.isEmpty())
            return text(known, request.path.endsWith("png") ? "image/png" : "image/jpeg");
    }
    const QStringList parts = QString::fromUtf8(request.path).split('/', Qt::SkipEmptyParts);
    const bool isSnapshot = parts.size() == 6 && parts[1] == "camera"; // "pictures/camera/220_124/live/CAMERA/TIME.jpg"
    const QImage image = isSnapshot ? picture(parts[1], parts[4])
        : parts.size() == 3         ? picture(parts[1], parts[2].section('.', 0, 0))
                                    : QImage();
    if (image.isNull())
        return text("no such picture\n", "text/plain", 404);
    QBuffer buffer;
    buffer.open(QIODevice::WriteOnly);
    image.save(&buffer, request.path.endsWith("png") ? "PNG" : "JPG", 85);
    const std::lock_guard guard(lock);
    if (!isSnapshot)
        drawnBefore[request.path] = buffer.data();
    return text(buffer.data(), request.path.endsWith("png") ? "image/png" : "image/jpeg");
}
