#include "BrowsingPages/AceCards/TrumpViewController.h"
#include "BrowsingPages/MediaLibrary/MediaLibraryViewController.h"
#include "BrowsingPages/TemplateViewController.h"
#include "Comments/CommentView.h"
#include "FaceWindow.h"
#include "Server.h"
#include "TestService.h"
#include "platform/Bundle.h"
#include "platform/RunLoop.h"
#include <QUrlQuery>
#include <QBuffer>
#include <QGuiApplication>
#include <QJsonArray>
#include <QJsonDocument>
#include <QPainter>
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <malloc.h>

// A channel's page of 60 sections with 200 pictures, flung from one end to the other and back: what each frame takes of
// the main thread, without what other programs take meanwhile; and what the tenth such page adds to the memory.
// Then the same frames in a media library of 600 posters, whose pages arrive meanwhile, and in 300 comments.

static double mainThreadTime()                          // milliseconds
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

static double residentMemory()                          // MB
{
    malloc_trim(0);
    QFile file("/proc/self/statm");
    return file.open(QFile::ReadOnly) ? file.readAll().split(' ').value(1).toDouble() * 4096 / 1e6 : 0;
}

static QByteArray picture(int number)
{
    QImage image(480, 270, QImage::Format_RGB32);
    QPainter painter(&image);
    QLinearGradient sky(0, 0, 480, 270);
    sky.setColorAt(0, QColor::fromHsv(number * 37 % 360, 160, 220));
    sky.setColorAt(1, QColor::fromHsv(number * 91 % 360, 200, 60));
    painter.fillRect(image.rect(), sky);
    painter.end();
    QBuffer jpeg;
    jpeg.open(QBuffer::WriteOnly);
    image.save(&jpeg, "JPG", 85);
    return jpeg.data();
}

static QByteArray page(int channel, const QString &service)
{
    static const std::pair<const char *, int> kinds[] = {
        {"banner", 17}, {"title", 1}, {"tvportrait", 2}, {"normallandscape", 2}, {"roundavatortext", 4}, {"movieportrait", 2},
        {"ranklist", 1}, {"normalavatortext", 4}, {"largelandscape", 1}, {"splitlabel", 4}, {"live", 1}, {"normallandscapenodesc", 2}};
    QJsonArray sections;
    int number = channel * 1000;
    for (int section = 0; section < 60; ++section) {
        const auto &[type, count] = kinds[section % std::size(kinds)];
        QJsonArray cards;
        for (int card = 0; card < count; ++card, ++number)
            cards << QJsonObject{{"name", QString("第%1部片子").arg(number)}, {"desc", "一句话说清楚它讲的是什么"}, {"tag", "更新至12集"},
                                 {"picUrl", service + QString("/picture/%1").arg(number)}};
        sections << QJsonObject{{"type", type}, {"templateData", cards}};
    }
    return QJsonDocument(QJsonObject{{"err_code", 200}, {"data", sections}}).toJson();
}

static QByteArray libraryPage(const QUrlQuery &query, const QString &service)
{
    const int first = 30 * (std::max(query.queryItemValue("pageCount").toInt(), 1) - 1);
    QJsonArray posters;
    for (int number = first; number < std::min(first + 30, 600); ++number)
        posters << QJsonObject{{"videoId", number + 1}, {"name", QString("第%1部片子").arg(number)}, {"desc", "一句话说清楚它讲的是什么"},
                               {"tag", "更新至12集"}, {"image", service + QString("/picture/%1").arg(1000 + number % 200)}};
    return QJsonDocument(QJsonObject{{"err_code", 200}, {"data", posters}}).toJson();
}

static QByteArray comments(int count, const QString &service)
{
    QJsonArray all;
    for (int number = 0; number < count; ++number) {
        QJsonObject comment{{"commentId", number}, {"commentBy", QString("观众%1").arg(number)}, {"date", "2016-08-01 20:15"}, {"up", number},
                            {"comment", QString("画面真好，每一帧都能当壁纸。").repeated(1 + number % 4)},
                            {"commentAvatar", service + QString("/picture/%1").arg(number)}};
        if (number % 5 == 0)
            comment["originComment"] = QJsonObject{{"commentBy", "晚风"}, {"comment", "片尾曲叫什么名字？"}};
        all << comment;
    }
    return QJsonDocument(QJsonObject{{"err_code", 200}, {"data", all}}).toJson();
}

static QQuickItem *listIn(QQuickItem *item)
{
    if (item->inherits("QQuickListView"))
        return item;
    for (QQuickItem *child : item->childItems())
        if (QQuickItem *found = listIn(child))
            return found;
    return nullptr;
}

static void fling(QQuickItem *list, double velocity)
{
    const char *end = velocity < 0 ? "atYEnd" : "atYBeginning";
    while (!list->property(end).toBool()) {
        QMetaObject::invokeMethod(list, "flick", Q_ARG(double, 0), Q_ARG(double, velocity));
        QTest::qWait(200);
    }
    QMetaObject::invokeMethod(list, "cancelFlick");
}

// The 99th percentile of the frames that `move` brings about.
static double slowFrame(QQuickWindow &window, const std::function<void()> &move)
{
    QList<double> frames;
    double last = mainThreadTime();
    const auto connection = QObject::connect(&window, &QQuickWindow::afterAnimating, [&] {
        const double now = mainThreadTime();
        frames << now - std::exchange(last, now);
    });
    move();
    QObject::disconnect(connection);
    std::sort(frames.begin(), frames.end());
    return frames[frames.size() * 99 / 100];
}

static double slowFrameOfLibrary()
{
    MediaLibraryViewController view(1);
    FaceWindow window(&view);
    view.beginAppearance(true, false);
    view.endAppearance();
    if (!QTest::qWaitFor([&] { return !view.rows().isEmpty(); }, 20000))
        qFatal("the library did not come");
    QQuickItem *list = listIn(window.rootObject());
    return slowFrame(window, [&] {
        const QDeadlineTimer limit(60000);
        while (!view.isOverOrEmpty()) {
            if (limit.hasExpired())
                qFatal("the library's pages did not come");
            QMetaObject::invokeMethod(list, "flick", Q_ARG(double, 0), Q_ARG(double, -6000));
            QTest::qWait(100);
            DelayedCalls::elapse(0.8);                  // a page that has come shows at once
        }
    });
}

static double slowFrameOfComments()
{
    CommentView view;
    FaceWindow window(&view, {375, 418});
    view.loadData(1);
    QQuickItem *list = listIn(window.rootObject());
    if (!QTest::qWaitFor([&] { return view.rows->rowCount() == 300 && list->property("contentHeight").toDouble() > 2000; }, 20000))
        qFatal("the comments did not come");
    fling(list, -6000);                                 // fills the picture cache
    return slowFrame(window, [&] { fling(list, 6000); });
}

static QByteArray featuredCards(const QString &service)
{
    QJsonArray cards;
    for (int number = 0; number < 10; ++number)
        cards << QJsonObject{{"name", QString("第%1部片子").arg(number)}, {"picUrl", service + QString("/picture/%1").arg(500 + number)}};
    return QJsonDocument(QJsonObject{{"err_code", 200}, {"data", cards}}).toJson();
}

static double slowFrameOfCards()
{
    TrumpViewController view;
    FaceWindow window(&view);
    view.beginAppearance(true, false);
    view.endAppearance();
    if (!QTest::qWaitFor([&] { return !view.cards().isEmpty(); }, 20000))
        qFatal("the cards did not come");
    return slowFrame(window, [&] {
        for (int card = 1; card <= 10; ++card) {
            QMetaObject::invokeMethod(window.shown("cards"), "incrementCurrentIndex");
            view.scrollViewDidEndDecelerating(card);    // its background is blurred while it still moves
            QTest::qWait(600);
        }
    });
}

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    TestHome home;
    QString service;
    Server server([&service](QTcpSocket *socket, const Server::Request &request) {
        if (request.target.contains("/comment/")) {
            const bool isFirstPage = request.target.contains("/read") && !request.target.contains("pageCount");
            return void(socket->write(reply(comments(isFirstPage ? 300 : 0, service))));
        }
        if (request.target.contains("typeId="))
            return void(socket->write(reply(libraryPage(QUrlQuery(QUrl(request.target)), service))));
        if (request.target.contains("getWPDetail"))
            return void(socket->write(reply(featuredCards(service))));
        const int number = request.target.split('/').last().toInt();
        const qsizetype at = request.target.indexOf("channelId=");
        socket->write(reply(at < 0 ? picture(number) : page(request.target.mid(at + 10).split('&').first().toInt(), service)));
    });
    service = server.url({}).toString();
    Bundle::setService(server.url());

    double homeFrame = 0, afterFirst = 0, afterTenth = 0;
    for (int channel = 1; channel <= 10; ++channel) {
        auto item = std::make_shared<ChannelItem>();
        item->channelId = channel;
        item->type = "bench";
        TemplateViewController view(item);
        FaceWindow window(&view);
        view.changeStatus(true);
        view.beginAppearance(true, false);
        view.endAppearance();
        QQuickItem *list = listIn(window.rootObject());
        if (!QTest::qWaitFor([&] { return list->property("contentHeight").toDouble() > 2000; }, 20000))
            qFatal("the page did not come");
        fling(list, -4000);                             // fills the picture cache
        if (channel == 1) {
            fling(list, 4000);
            homeFrame = slowFrame(window, [&] {
                for (int round = 0; round < 3; ++round) {
                    fling(list, -6000);
                    fling(list, 6000);
                }
            });
            afterFirst = residentMemory();
        }
        afterTenth = residentMemory();
    }
    const double libraryFrame = slowFrameOfLibrary(), commentFrame = slowFrameOfComments();
    std::printf("flinging a page of 60 sections, 99th percentile of a frame (ms)\t%.1f\t8 at most\t\n", homeFrame);
    std::printf("the same in a library of 600, peer: that page (ms)\t%.1f\t%.1f\t%.2f\n", libraryFrame, homeFrame, libraryFrame / homeFrame);
    std::printf("the same in 300 comments, peer: that page (ms)\t%.1f\t%.1f\t%.2f\n", commentFrame, homeFrame, commentFrame / homeFrame);
    const double cardsFrame = slowFrameOfCards();
    std::printf("the same on the featured cards, peer: that page (ms)\t%.1f\t%.1f\t%.2f\n", cardsFrame, homeFrame, cardsFrame / homeFrame);
    std::printf("memory after ten such pages, peer: after one (MB)\t%.0f\t%.0f\t%.2f\n", afterTenth, afterFirst, afterTenth / afterFirst);
}
