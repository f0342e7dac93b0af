#include "Desktop.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Views/Looks.h"
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickView>

// The input method of a Chinese desktop, on a bus of the test's own. ./test unpacks it.
class Ibus
{
public:
    explicit Ibus(const QDir &programs)
    {
        for (const char *name : {"HOME", "XDG_CONFIG_HOME", "XDG_CACHE_HOME", "XDG_DATA_HOME", "XDG_RUNTIME_DIR"})
            qputenv(name, m_home.path().toUtf8());
        qputenv("DBUS_SESSION_BUS_ADDRESS", "disabled:");
        qputenv("QT_IM_MODULE", "ibus");
        qputenv("PATH", programs.filePath("bin").toUtf8() + ':' + qgetenv("PATH"));     // where Qt looks whether there is one
        qputenv("GSETTINGS_BACKEND", "memory");
        qputenv("GSETTINGS_SCHEMA_DIR", m_home.path().toUtf8());
        qputenv("IBUS_COMPONENT_PATH", m_home.path().toUtf8());
        const QString schemas = programs.filePath("share/glib-2.0/schemas");
        QProcess::execute(QLibraryInfo::path(QLibraryInfo::LibrariesPath) + "/glib-2.0/glib-compile-schemas",
                          {"--targetdir=" + m_home.path(), schemas});
        QFile known(programs.filePath("share/ibus/component/libpinyin.xml")), moved(m_home.filePath("libpinyin.xml"));
        if (!known.open(QIODevice::ReadOnly) || !moved.open(QIODevice::WriteOnly))
            qFatal("no input method; ./test unpacks it");
        moved.write(known.readAll().replace("/usr/libexec", programs.filePath("libexec").toUtf8()));
        moved.close();

        m_daemon.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });     // also when the test crashes
        m_daemon.start("ibus-daemon", {"--panel=disable", "--config=" + programs.filePath("libexec/ibus-memconf"), "--cache=none"});
        const auto choose = [&] {
            QProcess tool;
            for (const QStringList &arguments : {QStringList{"engine", "libpinyin"}, QStringList{"engine"}}) {
                tool.start("ibus", arguments);
                tool.waitForFinished();
            }
            return tool.readAllStandardOutput().trimmed() == "libpinyin";
        };
        if (!QTest::qWaitFor(choose, 20000))
            qFatal("the input method doesn't start. %s", m_daemon.readAllStandardError().constData());
    }
    ~Ibus()
    {
        m_daemon.terminate();
        m_daemon.waitForFinished();
    }
private:
    QTemporaryDir m_home;
    QProcess m_daemon;
};

class PinyinTest : public QObject
{
    Q_OBJECT
    Desktop &desktop;
    TextInputField line;
    TextInputArea area;
    QQuickView window;

    QString composed() const
    {
        const QQuickItem *item = window.activeFocusItem();
        return item ? item->property("preeditText").toString() : QString();
    }
    bool compose(const char *letters)
    {
        desktop.type(letters);
        return QTest::qWaitFor([&] { return !composed().isEmpty(); });
    }
    bool drop(const QStringList &keys)
    {
        for (const QString &key : keys)
            desktop.press(qPrintable(key));
        const bool isDropped = QTest::qWaitFor([&] { return composed().isEmpty(); });
        QTest::qWait(50);                               // nobody taps in the same moment
        return isDropped;
    }

public:
    explicit PinyinTest(Desktop &desktop) : desktop(desktop) {}

private slots:
    void initTestCase()
    {
        prepareLooks(*window.engine());
        QQmlComponent fields(window.engine());
        fields.setData("import QtQuick\nimport Zoderi.Looks\n"
                       "Column { id: root; property var line; property var area\n"
                       "TextInputField { view: root.line } TextInputArea { view: root.area } }", {});
        QObject *root = fields.createWithInitialProperties({{"line", QVariant::fromValue(&line)}, {"area", QVariant::fromValue(&area)}});
        QVERIFY2(root, qPrintable(fields.errorString()));
        window.setContent({}, nullptr, root);
        window.setTitle("pinyin");
        window.show();
        QVERIFY(QTest::qWaitForWindowExposed(&window));
        desktop.focus(desktop.window("pinyin"));
        QVERIFY(QTest::qWaitForWindowActive(&window));
    }
    void init()
    {
        line.text = QString();
        area.text = QString();
    }

    void aDroppedWordStaysAway_data()
    {
        QTest::addColumn<QStringList>("keys");
        QTest::addColumn<TextInputField *>("field");
        QTest::addColumn<TextInputField *>("other");
        QTest::newRow("Escape") << QStringList{"Escape"} << &line << static_cast<TextInputField *>(&area);
        QTest::newRow("Backspace") << QStringList(4, "BackSpace") << static_cast<TextInputField *>(&area) << &line;
    }
    void aDroppedWordStaysAway()
    {
        QFETCH(QStringList, keys);
        QFETCH(TextInputField *, field);
        QFETCH(TextInputField *, other);
        field->becomeFirstResponder();
        QVERIFY(compose("haokan"));
        desktop.press("space");
        QTRY_COMPARE(field->get_text(), "好看");
        QVERIFY(compose("laji"));
        QVERIFY(drop(keys));
        desktop.press("Return");
        QTest::qWait(200);                              // nothing is to happen
        QCOMPARE(field->get_text(), "好看");

        QVERIFY(compose("laji"));
        QVERIFY(drop(keys));
        other->becomeFirstResponder();
        QTest::qWait(200);                              // nothing is to happen
        QCOMPARE(field->get_text() + '|' + other->get_text(), "好看|");
    }

    void aBusyMomentLosesNoLetters()
    {
        line.becomeFirstResponder();
        QVERIFY(compose("h"));
        desktop.type("aokan hao");                      // no events are handled meanwhile
        QTRY_COMPARE(line.get_text(), "好看");
        QTest::qWait(200);
        desktop.type("kan ");
        QTRY_COMPARE(line.get_text(), "好看好看");
    }

    void aFieldThatRefusesKeepsNothing()
    {
        int asked = 0;
        area.shouldBeginEditing = [&] {
            ++asked;
            return false;
        };
        const auto allow = qScopeGuard([&] { area.shouldBeginEditing = nullptr; });
        line.becomeFirstResponder();
        desktop.press("Tab");
        QQuickItem *input = nullptr;
        QTRY_VERIFY((input = window.activeFocusItem())->inherits("QQuickTextEdit"));
        desktop.type("haokan");
        QTRY_COMPARE(asked, 1);
        QTest::qWait(200);                              // nothing is to follow
        QCOMPARE(input->property("preeditText").toString() + input->property("text").toString() + area.get_text(), "");
        QCOMPARE(asked, 1);
    }

    void aWordBeingComposedJoinsTheText()
    {
        line.becomeFirstResponder();
        QVERIFY(compose("haokan"));
        area.becomeFirstResponder();
        QTRY_VERIFY(!line.get_text().isEmpty());
        QVERIFY(area.get_text().isEmpty());
    }
};

int main(int argc, char **argv)
{
    Desktop desktop;
    Ibus ibus(QFileInfo(argv[0]).absolutePath() + "/../unpacked/usr");
    qputenv("QT_QPA_PLATFORM", "xcb");
    QGuiApplication application(argc, argv);
    PinyinTest test(desktop);
    return QTest::qExec(&test, argc, argv);
}

#include "t_pinyin.moc"
