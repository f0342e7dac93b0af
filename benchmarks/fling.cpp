#include "BrowsingPages/TemplateViewController.h"
#include "FaceWindow.h"
#include "Server.h"
#include "TestService.h"
#include "platform/Bundle.h"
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

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    TestHome home;
    QString service;
    Server server([&service](QTcpSocket *socket, const Server::Request &request) {
        const int number = request.target.split('/').last().toInt();
        const qsizetype at = request.target.indexOf("channelId=");
        socket->write(reply(at < 0 ? picture(number) : page(request.target.mid(at + 10).split('&').first().toInt(), service)));
    });
    service = server.url({}).toString();
    Bundle::setService(server.url());

    QList<double> frames;
    double afterFirst = 0, afterTenth = 0;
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
            double last = mainThreadTime();
            const auto connection = QObject::connect(&window, &QQuickWindow::afterAnimating, [&] {
                const double now = mainThreadTime();
                frames << now - std::exchange(last, now);
            });
            for (int round = 0; round < 3; ++round) {
                fling(list, -6000);
                fling(list, 6000);
            }
            QObject::disconnect(connection);
            afterFirst = residentMemory();
        }
        afterTenth = residentMemory();
    }
    std::sort(frames.begin(), frames.end());
    std::printf("flinging a page of 60 sections, 99th percentile of a frame (ms)\t%.1f\t8 at most\t\n", frames[frames.size() * 99 / 100]);
    std::printf("memory after ten such pages, peer: after one (MB)\t%.0f\t%.0f\t%.2f\n", afterTenth, afterFirst, afterTenth / afterFirst);
}
