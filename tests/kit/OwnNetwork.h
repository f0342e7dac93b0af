#pragma once
#include <QFileInfo>
#include <QProcess>
#include <QTest>
#include <unistd.h>
#include <vector>

// Casting searches by multicast, so its tests start themselves anew in a network of their own.
inline QString castingScript()
{
    const QString programs = QFileInfo(QFileInfo("/proc/self/exe").symLinkTarget()).path();
    return QFileInfo(programs + "/Resources").canonicalFilePath() + "/../scripts/casting";
}

inline void enterOwnNetwork(char **argv)
{
    if (qEnvironmentVariableIsSet("ZODERI_OWN_NETWORK"))
        return;
    QProcess trial;
    trial.start(castingScript(), {"network", "true"});
    if (trial.waitForFinished(-1) && trial.exitCode() != 0) {
        std::printf("Skipped: this machine allows no network of the test's own. %s", trial.readAllStandardError().constData());
        std::exit(77);
    }
    QByteArray script = QFile::encodeName(castingScript()), what = "network";
    std::vector<char *> command{script.data(), what.data()};
    do
        command.push_back(*argv);
    while (*argv++);
    execv(script.constData(), command.data());
    qFatal("can't run %s", script.constData());
}

#define TEST_IN_OWN_NETWORK(Test, Application)  \
    int main(int argc, char **argv)             \
    {                                           \
        enterOwnNetwork(argv);                  \
        Application application(argc, argv);    \
        Test test;                              \
        return QTest::qExec(&test, argc, argv); \
    }
