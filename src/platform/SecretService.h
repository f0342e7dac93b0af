#pragma once
#include <QByteArray>
#include <QString>

// The desktop's secret service, asked from any thread and never waited for longer than a few seconds.
// Once it fails it isn't asked again in this run.
namespace SecretService {
enum Outcome { Done, Missing, Failed };
Outcome read(const QString &name, QByteArray &secret);
Outcome write(const QString &name, const QByteArray &secret);
Outcome remove(const QString &name);
}
