#pragma once
#include <QFile>
#include <QImage>
#include <QProcess>
#include <QTemporaryDir>
#include <QTest>
#include <QtEndian>
#include <csignal>
#include <sys/prctl.h>

// A virtual display of the test's own with its mouse and keyboard. It has no window manager.
class Desktop
{
public:
    Desktop()
    {
        m_server.setChildProcessModifier([] { prctl(PR_SET_PDEATHSIG, SIGKILL); });     // also when the test crashes
        m_server.start("Xvfb", {"-displayfd", "1", "-screen", "0", "1024x768x24", "-nolisten", "tcp", "-nocursor", "-noreset",
                                "-fbdir", m_folder.path()});
        while (!m_server.canReadLine())
            if (!m_server.waitForReadyRead(60000))
                qFatal("no virtual display. %s", m_server.readAllStandardError().constData());
        qputenv("DISPLAY", ':' + m_server.readLine().trimmed());
        qunsetenv("WAYLAND_DISPLAY");
        m_screen.setFileName(m_folder.filePath("Xvfb_screen0"));
        if (!m_screen.open(QIODevice::ReadOnly) || !(m_dump = m_screen.map(0, m_screen.size())))
            qFatal("the display's picture can't be read");
    }
    ~Desktop()
    {
        m_server.terminate();
        m_server.waitForFinished();
    }

    // What the screen shows now. The server keeps it as a window dump: a header, colours of 12 bytes, the pixels.
    QImage picture(const QRect &part = {}) const
    {
        enum { HeaderSize = 0, Width = 4, Height = 5, BytesPerLine = 12, Colours = 19 };
        const auto field = [&](int index) { return qFromBigEndian<qint32>(m_dump + 4 * index); };
        const uchar *pixels = m_dump + field(HeaderSize) + 12 * field(Colours);
        return QImage(pixels, field(Width), field(Height), field(BytesPerLine), QImage::Format_RGB32)
            .copy(part).convertToFormat(QImage::Format_RGB888);
    }

    // They return when the display has the events; the application takes them in this order, however late.
    void tap(QPoint at) { xdotool({"mousemove", QString::number(at.x()), QString::number(at.y()), "click", "1"}); }
    void drag(QPoint from, QPoint to)
    {
        QStringList moves{"mousemove", QString::number(from.x()), QString::number(from.y()), "mousedown", "1"};
        for (int step = 1; step <= 8; ++step) {
            const QPoint at = from + (to - from) * step / 8;
            moves << "sleep" << "0.03" << "mousemove" << QString::number(at.x()) << QString::number(at.y());
        }
        xdotool(moves << "mouseup" << "1");
    }
    void scrollDown(QPoint at)
    {
        xdotool({"mousemove", QString::number(at.x()), QString::number(at.y()), "click", "--repeat", "15", "--delay", "20", "5"});
    }
    // A character without a key borrows one for that pause, and is lost if the application is later than that.
    void type(const QString &text) { xdotool({"type", "--delay", text.toUtf8().size() == text.size() ? "30" : "1000", text}); }
    void press(const char *key) { xdotool({"key", key}); }

    // The window of that title, once it is on the screen.
    QString window(const QString &title) { return xdotool({"search", "--onlyvisible", "--name", title}).section('\n', 0, 0); }
    void place(const QString &window, QPoint at)
    {
        xdotool({"windowmove", window, QString::number(at.x()), QString::number(at.y())});
    }
    void focus(const QString &window) { xdotool({"windowfocus", window}); }

private:
    static QString xdotool(const QStringList &arguments)
    {
        QProcess tool;
        tool.start("env", QStringList{"LC_ALL=C.UTF-8", "xdotool"} + arguments);
        if (!tool.waitForFinished(60000))
            qFatal("xdotool: %s", qPrintable(tool.errorString()));
        return QString::fromUtf8(tool.readAllStandardOutput());
    }
    QTemporaryDir m_folder;
    QProcess m_server;
    QFile m_screen;
    const uchar *m_dump = nullptr;
};
