#pragma once
#include <QHostAddress>

// This machine is never reached through a proxy. Inline, for the modules that link nothing of ours.
inline bool isLoopbackHost(const QString &host)
{
    return host == QLatin1String("localhost") || host.endsWith(QLatin1String(".localhost")) || QHostAddress(host).isLoopback();
}

// For a library that follows redirects by itself and reads only this variable. Before any thread is started.
inline void addLoopbackToNoProxy()
{
    const QByteArray given = qgetenv(qEnvironmentVariableIsEmpty("no_proxy") ? "NO_PROXY" : "no_proxy");
    qputenv("no_proxy", given == "*" ? given : given + (given.isEmpty() ? "" : ",") + "localhost,127.0.0.1,::1");
}
