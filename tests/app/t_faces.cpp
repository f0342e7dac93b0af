#include "FaceWindow.h"
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include <QDirIterator>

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

// Every page and view is shown once as it is when new. Looks that ask for more than a new view has fail here.
class FacesTest : public QObject
{
    Q_OBJECT
private slots:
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
            if (type != QtDebugMsg && type != QtInfoMsg)
                warnings << text;
        });
        {
            FaceWindow window(view.get());
            QTest::qWait(20);
        }
        qInstallMessageHandler(before);
        QVERIFY2(warnings.isEmpty(), qPrintable(warnings.join('\n')));
    }
};

QTEST_MAIN(FacesTest)
#include "t_faces.moc"
