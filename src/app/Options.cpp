/*
 * Turns the command line into Options and checks the values as it goes. The first one that doesn't
 * fit ends the program with a message on stderr and exit code 2, so a caller of read() gets only
 * settings that passed. Help is handled before these checks and ends with 0. Options that aren't
 * given keep the struct's defaults or stay empty.
 */
#include "Options.h"
#include <QCommandLineParser>
#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>
#include <cstdio>

// It never returns, so the checks in read() need no return after calling it.
[[noreturn]] static void refuse(const QString &what)
{
    fprintf(stderr, "zoderi: %s\n", qUtf8Printable(what));
    exit(2);
}

bool Options::isLink(const QString &text)
{
    const QUrl link(text, QUrl::StrictMode);
    return link.isValid() && (link.scheme() == QLatin1String("zoderi") || link.scheme() == QLatin1String("orvotvapp"));
}

Options Options::read(const QStringList &arguments)
{
    QCommandLineParser parser;
    parser.setApplicationDescription("The phone client of the video service.");
    parser.addOptions({
        {"help", "Shows this and ends."},
        {"service", "One base for every server the application knows.", "URL"},
        {"open", "A link to open, zoderi://... or orvotvapp://...; \"--open\" may be left out.", "LINK"},
        {"data", "Where Documents, Caches and Library lie.", "DIR"},
        {"size", "The screen in points, portrait; 375x667 unless given.", "WxH"},
        {"system", "The version of the phone's system; 9.3 unless given.", "VERSION"},
        {"screenshot", "Saves a picture of the window and ends; works without a display.", "FILE"},
        {"after", "When to take the screenshot; 2 unless given.", "SECONDS"},
    });
    // parse() only reports errors, where process() would print and exit by itself. That keeps the
    // messages and exit codes in this function.
    if (!parser.parse(arguments))
        refuse(parser.errorText());
    if (parser.isSet("help")) {
        // Qt puts this placeholder where no application object exists to take the name from.
        fputs(qUtf8Printable(parser.helpText().replace("<executable_name>", "zoderi")), stdout);
        exit(0);
    }

    Options options;
    // Links given with and without --open are counted together, and one at most is allowed.
    const QStringList links = parser.values("open") + parser.positionalArguments();
    options.link = links.value(0);
    // The list can't be empty when this holds, so last() is valid. Of two links, the message names
    // the second.
    if (links.size() > 1 || !(links.isEmpty() || isLink(options.link)))
        refuse(QStringLiteral("\"%1\" is no link that starts with zoderi:// or orvotvapp://; see --help").arg(links.last()));
    if (parser.isSet("service")) {
        options.service = QUrl(parser.value("service"), QUrl::StrictMode);
        // The prefix admits both http and https. An entry like localhost:8080 is refused, since it
        // has no host after a scheme.
        if (!options.service.isValid() || options.service.host().isEmpty() || !options.service.scheme().startsWith("http"))
            refuse("--service wants an address like http://127.0.0.1:8080");
    }
    if (parser.isSet("data")) {
        options.data = parser.value("data");
        // The order matters: an empty path is refused first, then the folder is created with its
        // parents, and only then can it be tested for writing.
        if (options.data.isEmpty() || !QDir().mkpath(options.data) || !QFileInfo(options.data).isWritable())
            refuse(QStringLiteral("can't write to the folder \"%1\" given with --data").arg(options.data));
    }
    if (parser.isSet("size")) {
        static const QRegularExpression form("^(\\d{3,4})x(\\d{3,4})$");
        const auto size = form.match(parser.value("size"));
        // Without a match the captures are empty and give 0x0, which the next check refuses.
        // 375x667 passes, 667x375 doesn't, and a square such as 500x500 does.
        options.size = {size.captured(1).toInt(), size.captured(2).toInt()};
        if (!size.hasMatch() || options.size.width() > options.size.height())
            refuse("--size wants points, portrait, like 375x667");
    }
    options.system = parser.value("system");
    static const QRegularExpression version("\\A[1-9]\\d?(\\.\\d{1,2}){0,2}\\z");
    if (parser.isSet("system") && !version.match(options.system).hasMatch())
        refuse("--system wants a version like 7.1");
    options.screenshot = parser.value("screenshot");
    // The folder is tested because the picture itself need not exist yet. A bare file name
    // resolves to the current folder.
    if (parser.isSet("screenshot") && !QFileInfo(QFileInfo(options.screenshot).absolutePath()).isWritable())
        refuse(QStringLiteral("can't write the screenshot \"%1\"").arg(options.screenshot));
    if (parser.isSet("after")) {
        bool isNumber;
        options.after = parser.value("after").toDouble(&isNumber);
        if (!isNumber || !(options.after >= 0 && options.after <= 3600))
            refuse("--after wants seconds, 0 to 3600");
    }
    return options;
}
