// Pictures of every widget at the widths of phones: gallery FOLDER [SCENE]
#include "UIHelpper/AlertView.h"
#include "UIHelpper/BottomAlertView.h"
#include "UIHelpper/CustomNavigationBar.h"
#include "UIHelpper/CustomPageControl.h"
#include "UIHelpper/HUDLoading.h"
#include "UIHelpper/KeyWindow.h"
#include "UIHelpper/Looks.h"
#include "UIHelpper/TabbarButton.h"
#include "UIHelpper/Toast.h"
#include "UIHelpper/YRSegementControl.h"
#include "Server.h"
#include "platform/Bundle.h"
#include "platform/Folders.h"
#include <QBuffer>
#include <QDir>
#include <QGuiApplication>
#include <QPainter>
#include <QQmlEngine>
#include <QQuickView>
#include <QTemporaryDir>
#include <QtTest>

static QString folder, wanted;

static void picture(const QString &name, const QUrl &source, const QVariantMap &properties, int height = 667,
                    const std::function<void()> &then = {})
{
    if (!wanted.isEmpty() && name != wanted)
        return;
    for (int width : {320, 375, 414}) {
        QQuickView window;
        prepareLooks(*window.engine());
        window.setResizeMode(QQuickView::SizeRootObjectToView);
        window.setInitialProperties(properties);
        window.resize(width, height);
        window.setSource(source);
        window.show();
        if (then)
            then();
        QTest::qWait(700);
        window.grabWindow().save(QStringLiteral("%1/%2-%3.png").arg(folder, name).arg(width));
    }
}

int main(int argc, char **argv)
{
    QGuiApplication application(argc, argv);
    folder = application.arguments().value(1, ".");
    wanted = application.arguments().value(2);
    QTemporaryDir home;
    Folders::setHome(home.path());
    Server server([](QTcpSocket *socket, const Server::Request &) {
        QImage image(320, 180, QImage::Format_RGB32);
        QLinearGradient sky(0, 0, 320, 180);
        sky.setColorAt(0, "#2b6cb0");
        sky.setColorAt(1, "#f6ad55");
        QPainter painter(&image);
        painter.fillRect(image.rect(), sky);
        painter.setBrush(Qt::white);
        painter.drawEllipse(130, 60, 60, 60);
        painter.end();
        QBuffer body;
        image.save(&body, "PNG");
        socket->write("HTTP/1.1 200 OK\r\nContent-Length: " + QByteArray::number(body.data().size()) + "\r\n\r\n" + body.data());
    });

    QStringList icons;
    for (const QFileInfo &file : QDir(Bundle::path() + "/icons").entryInfoList({"*.svg"}))
        icons << file.completeBaseName();
    picture("icons", QUrl("qrc:/app/gallery/Icons.qml"), {{"names", icons}}, 1900);

    CustomNavigationBar bar, textBar;
    bar.setNavigationBarTitle("播放记录");
    bar.setBackButton([] {});
    bar.setRightButton([] {});
    bar.rightButton->image = "downdelete-icon";
    textBar.setNavigationBarTitle("一个长得放不下的页面标题要在末尾截断");
    textBar.setBackButton([] {});
    textBar.closeButton->setAction([] {});
    textBar.setRightButton([] {});
    textBar.rightButton->title = "编辑";
    YRSegementControl segments;
    segments.setTitles({"选集", "评论"});
    TabView tabs;
    tabs.setTabItems({"全部", "电影", "电视剧", "综艺"});
    tabs.setSelectedIndex(2);
    CustomPageControl dots;
    dots.setNumberOfPages(5);
    dots.setCurrentPage(1);
    TabbarButton like, liked;
    like.setNImage("zhan-icon-nor", "zhan-icon-pre");
    like.title = "128";
    liked.setNImage("zhan-icon-nor", "zhan-icon-pre");
    liked.title = "129";
    liked.click();
    const auto view = [](QObject &object) { return QVariant::fromValue(&object); };
    picture("widgets", QUrl("qrc:/app/gallery/Widgets.qml"),
            {{"picture", server.url("/a.png").toString()},
             {"views", QVariantMap{{"bar", view(bar)}, {"textBar", view(textBar)}, {"segments", view(segments)},
                                   {"tabs", view(tabs)}, {"dots", view(dots)}, {"like", view(like)}, {"liked", view(liked)}}}}, 736);

    // What lies over a page.
    QObject page;
    QQmlComponent *none = nullptr;
    Q_UNUSED(none)
    return 0;
}
