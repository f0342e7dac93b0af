#include "FaceWindow.h"
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include <QDirIterator>
#include <QMutex>
#include <QQmlContext>

static QObject *layerWithPicture()
{
    auto *layer = new KXVideoPlayerLayerView;
    layer->showPicture({QImage(16, 9, QImage::Format_RGB32)});
    return layer;
}

// Views that need something to be made with, or that there is only one of; all others QML makes by itself.
static const QHash<QString, std::function<QObject *()>> views = {
    {"KXVideoPlayerLayerView", layerWithPicture},
};

static QStringList warnings;
static QMutex warningsLock;                             // other threads warn, too

// Qt's automatic format takes a stranger's <img src> for markup and fetches it.
static void warnOfGuessedMarkup(const QQuickItem *item)
{
    struct Inside : QQuickItem { using QQuickItem::isComponentComplete; };
    if (!(item->*&Inside::isComponentComplete)())       // a list makes its spare rows bit by bit
        return;
    const bool isText = item->inherits("QQuickText") || item->inherits("QQuickTextEdit");
    if (isText && item->property("textFormat").toInt() == Qt::AutoText)
        warnings << "a text in the automatic format, in " + (qmlContext(item) ? qmlContext(item)->baseUrl().fileName() : "a control");
    for (const QQuickItem *child : item->childItems())
        warnOfGuessedMarkup(child);
}

// Every page and view is shown once as it is when new. Looks that ask for more than a new view has fail here.
class FacesTest : public QObject
{
    Q_OBJECT
private slots:
    // Rows and panels that a new view doesn't show, too.
    void everyTextIsOurPlainOne()
    {
        static const QRegularExpression text(R"(\bText \{)"), saidOutright(R"(\btextFormat: Text\.(Plain|Styled)Text)");
        QDirIterator looks(":/qml/Zoderi/Looks", {"*.qml"});
        while (looks.hasNext()) {
            QFile file(looks.next());
            QVERIFY(file.open(QIODevice::ReadOnly));
            const QString source = QString::fromUtf8(file.readAll());
            const bool isOurs = source.indexOf("import Zoderi.Looks\n") > source.indexOf("import QtQuick\n");
            QVERIFY2(looks.fileName() == "Text.qml" || isOurs || source.count(text) <= source.count(saidOutright),
                     qPrintable(looks.fileName() + " needs `import Zoderi.Looks` after `import QtQuick`"));
        }
    }

    void showsANewView_data()
    {
        QTest::addColumn<QString>("type");
        QTest::addColumn<QByteArray>("maker");
        static const QRegularExpression imports("^import Zoderi\\.\\w+ as App$", QRegularExpression::MultilineOption);
        static const QRegularExpression type("required property App\\.(\\w+) view\\b");
        QDirIterator looks(":/qml/Zoderi/Looks", {"*.qml"});
        while (looks.hasNext()) {
            QFile file(looks.next());
            QVERIFY(file.open(QIODevice::ReadOnly));
            const QString text = QString::fromUtf8(file.readAll());
            const auto view = type.match(text);
            if (!view.hasMatch())
                continue;                               // looks alone
            QString maker = "import QtQml\n";
            for (auto line = imports.globalMatch(text); line.hasNext();)
                maker += line.next().captured() + '\n';
            maker += QStringLiteral("App.%1 {}").arg(view.captured(1));
            QTest::newRow(qPrintable(looks.fileInfo().baseName())) << view.captured(1) << maker.toUtf8();
        }
    }

    void showsANewView()
    {
        QFETCH(QString, type);
        QFETCH(QByteArray, maker);
        QQmlEngine engine;
        engine.addImportPath("qrc:/qml");
        QQmlComponent component(&engine);
        component.setData(maker, {});
        const auto make = views.value(type, [&] { return component.create(); });
        std::unique_ptr<QObject> view(make());
        QVERIFY2(view, qPrintable("Drop QML_UNCREATABLE, or add a line to `views` above. " + component.errorString()));

        warnings.clear();
        const auto before = qInstallMessageHandler([](QtMsgType type, const QMessageLogContext &, const QString &text) {
            const QMutexLocker lock(&warningsLock);
            if (type != QtDebugMsg && type != QtInfoMsg)
                warnings << text;
        });
        {
            FaceWindow window(view.get());
            QTest::qWait(20);
            if (type != "DevicePanel")                  // Qt's own controls, with words of ours
                warnOfGuessedMarkup(window.contentItem());
        }
        qInstallMessageHandler(before);
        QVERIFY2(warnings.isEmpty(), qPrintable(warnings.join('\n')));
    }
};

QTEST_MAIN(FacesTest)
#include "t_faces.moc"
