#include "Accounts.h"
#include "Broker.h"
#include "Catalogue.h"
#include "Http.h"
#include "Keys.h"
#include "Media.h"
#include "Service.h"
#include "calls/Calls.h"
#include <QCommandLineParser>
#include <QDir>
#include <QGuiApplication>
#include <QLoggingCategory>
#include <QStandardPaths>
#include <csignal>
#include <cstdio>

static int failed(const QString &why)
{
    fprintf(stderr, "sampleservice: %s\n", qPrintable(why));
    return 1;
}

// A free port is the one of last time where it can be: applications keep addresses of ours.
static int listenAnywhere(HttpServer &server, const QString &folder)
{
    QFile file(folder + "/port");
    const int last = file.open(QIODevice::ReadWrite) ? file.readAll().trimmed().toInt() : 0;
    const int again = last > 0 && last < 65536 ? server.listen(last) : 0;
    const int port = again ? again : server.listen(0);
    file.resize(0);
    file.seek(0);
    file.write(QByteArray::number(port));
    return port;
}

int main(int argc, char **argv)
{
    std::signal(SIGTERM, [](int) { _exit(0); }); // what is on disk is whole at any time
    std::signal(SIGINT, [](int) { _exit(0); });
    qputenv("QT_QPA_PLATFORM", "offscreen");                   // pictures are drawn, nothing is shown
    QLoggingCategory::setFilterRules("default.warning=false"); // what Qt misses of a desktop
    QGuiApplication application(argc, argv);

    QCommandLineParser options;
    options.setApplicationDescription("The video service in small, on this machine.");
    const QCommandLineOption help = options.addHelpOption();
    options.addOptions({{"port", "Port to listen on; 0 picks a free one.", "N", "8080"},
        {"data", "Folder for its state.", "DIR", QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation) + "/sampleservice"},
        {"media", "Folder for its films, \"media\" in that one unless given; several services may share one.", "DIR"},
        {"make-media", "Make the films that are missing while it serves, not only when asked for."}});
    if (!options.parse(application.arguments()))
        return failed(options.errorText());
    if (options.isSet(help))
        options.showHelp();
    if (!options.positionalArguments().isEmpty())
        return failed("unexpected \"" + options.positionalArguments().first() + '"');
    bool isNumber;
    const int port = options.value("port").toInt(&isNumber);
    if (!isNumber || port < 0 || port > 65535)
        return failed('"' + options.value("port") + "\" is no port");
    if (!QDir().mkpath(options.value("data")))
        return failed(options.value("data") + " can't be made");
    if (const QString error = loadCatalogue(application.applicationDirPath() + "/catalogue"); !error.isEmpty())
        return failed(error);
    Media::setFolder(options.isSet("media") ? options.value("media") : options.value("data") + "/media");
    Keys::setFolder(options.value("data"));
    Accounts::setFolder(options.value("data"));
    Broker::shared().setFolder(options.value("data") + "/broker");
    restorePurchases(options.value("data"));
    setReportFolder(options.value("data") + "/reports");

    Service service;
    HttpServer server([&](Request &request) { return service.answer(request); });
    const int chosen = port ? server.listen(port) : listenAnywhere(server, options.value("data"));
    if (!chosen)
        return failed(QString("port %1 is in use").arg(port));
    printf("listening on http://127.0.0.1:%d\n", chosen);
    fflush(stdout);
    if (options.isSet("make-media"))
        Media::makeAllBehind();
    server.run();
}
