#pragma once
#include <QByteArray>
#include <QVariant>

// A report on its way out: as JSON, null when it holds what JSON can't say, or as plain texts for a query or a form.
// The values of login tickets are blanked.
QByteArray reportJson(const QVariant &report, bool indented = false);
QVariantMap reportTexts(const QVariant &parameters);
