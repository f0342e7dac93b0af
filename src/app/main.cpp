#include "MainView/AppDelegate.h"
#include "Options.h"
#include "PhoneView.h"
#include "Rooms.h"
#include "RunningCopy.h"
#include "platform/Bundle.h"
#include "platform/Bus.h"
#include "platform/Device.h"
#include "platform/Folders.h"
#include "platform/Keychain.h"
#include "platform/RunLoop.h"
#include "platform/Surroundings.h"
#include <QGuiApplication>
#include <QIcon>
#include <QSocketNotifier>
#include <csignal>
#include <malloc.h>
#include <unistd.h>

// X comes first, under Wayland, too: Qt's plugin for that tells of no minimising and misplaces an input method's candidates.
static void chooseDisplay(bool isNeeded)
{
    qputenv("QT_QPA_PLATFORM", qgetenv("QT_QPA_PLATFORM") + ";xcb;wayland" + (isNeeded ? "" : ";offscreen"));
    // Qt reports each one that doesn't work, and aborts after the last.
    qInstallMessageHandler([](QtMsgType type, const QMessageLogContext &, const QString &) {
        if (type != QtFatalMsg)
            return;
        fprintf(stderr, "zoderi: there is no display%s. --screenshot FILE works without one.\n",
                qEnvironmentVariableIsEmpty("WAYLAND_DISPLAY") ? "" : " for it: on Wayland it needs XWayland or the package qt6-wayland");
        _exit(1);
    });
}

static void setUpQt(const Options &options)
{
    chooseDisplay(options.screenshot.isEmpty());
    if (!qEnvironmentVariableIsSet("XDG_RUNTIME_DIR"))  // Qt takes the same one, with a complaint
        qputenv("XDG_RUNTIME_DIR", "/tmp/runtime-" + QByteArray::number(geteuid()));
    if (geteuid() == 0)                                 // the web engine refuses to run as root otherwise
        qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1");
    // What the web engine needs when the first web page loads it.
    QCoreApplication::setAttribute(Qt::AA_ShareOpenGLContexts);
    QQuickWindow::setGraphicsApi(QSGRendererInterface::OpenGL);
}

// Ctrl+C and a session's end stop the program as closing its window does.
static void quitOnSignals()
{
    static int ends[2];
    if (pipe(ends) != 0)
        return;
    auto *notifier = new QSocketNotifier(ends[0], QSocketNotifier::Read, qApp);
    QObject::connect(notifier, &QSocketNotifier::activated, qApp, &QCoreApplication::quit);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        std::signal(signal, [](int) { [[maybe_unused]] const auto written = write(ends[1], "", 1); });
}

int main(int argc, char **argv)
{
    mallopt(M_ARENA_MAX, 2);                            // every film brings new threads, and each would keep what it freed
    const Options options = Options::read(QStringList(argv, argv + argc));
    Folders::setHome(options.data);
    Bundle::setService(options.service);
    Device::setScreenSize(options.size);
    if (!options.system.isEmpty())
        Device::setSystemVersion(options.system);
    const QByteArray platforms = qgetenv("QT_QPA_PLATFORM");
    setUpQt(options);
    const char *const named = qEnvironmentVariableIsSet("XDG_ACTIVATION_TOKEN") ? "XDG_ACTIVATION_TOKEN" : "DESKTOP_STARTUP_ID";
    const QByteArray token = qgetenv(named);            // Qt takes it away

    QGuiApplication application(argc, argv);
    qInstallMessageHandler(nullptr);                    // there is one
    qputenv("QT_QPA_PLATFORM", platforms);              // the browser that a link opens chooses for itself
    if (QGuiApplication::platformName() == "offscreen")
        QQuickWindow::setSceneGraphBackend("software");
    application.setApplicationVersion(Bundle::shortVersion());
    application.setWindowIcon(QIcon(Bundle::path() + "/icons/logo.svg"));
    RunningCopy running;
    if (running.handOver(options.link, token))
        return options.screenshot.isEmpty() ? 0 : 1;
    Keychain::askForKey();
    quitOnSignals();

    Surroundings &phone = Surroundings::phone();
    AppDelegate delegate;
    connectRooms();
    std::optional<PhoneView> window;
    delegate.showWindow = [&](ModalStack *pages) { window.emplace(pages).show(); };
    delegate.didFinishLaunching(options.link);
    running.listen([&](const QString &link, const QByteArray &token) {
        window->comeForward(token);
        if (Options::isLink(link))
            phone.openLink(link);
    });

    if (!options.screenshot.isEmpty()) {
        DelayedCalls::after(options.after, &*window, [&] {
            const bool isSaved = window->grabWindow().save(options.screenshot);
            if (!isSaved)
                fprintf(stderr, "zoderi: can't write the screenshot \"%s\"\n", qUtf8Printable(options.screenshot));
            QCoreApplication::exit(isSaved ? 0 : 1);
        });
    }
    const int result = application.exec();
    phone.terminate();                                  // leaves the player
    phone.setState(Surroundings::Background);           // what is to be saved is saved there
    Bus::setQueue([](const Call &) {});                 // nobody comes back to a page because the one above is taken down
    return result;
}
