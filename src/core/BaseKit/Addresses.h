#pragma once
#include "platform/Url.h"
#include <QVariantMap>
#include <optional>

// For the ways out of the program, which are the log's formatter, reports, failure records and the console; who hands them
// a text needn't. Blanks all tickets that were ever kept secret, wherever they stand, and what follows "ticket=".
QString withoutTicket(const QString &text);
// From now on. Any thread.
void keepTicketSecret(const QString &ticket);

// An address from outside that is to be fetched or played: empty unless it is http or https with a host.
Url webAddress(const QString &text);
// Query texts. Only texts travel: a number is passed in its decimal form.
QString buildParametersString(const QVariantMap &parameters, bool sorted);
inline QString parametersString(const QVariantMap &parameters) { return buildParametersString(parameters, true); }
inline QString orderedParametersString(const QVariantMap &parameters) { return buildParametersString(parameters, true); }

QString addressByAppendingParametersString(const QString &address, const QString &parameters);
Url URLByAppendingParametersString(const Url &url, const QString &parameters);
Url URLByAppendingParameters(const Url &url, const QVariantMap &parameters);

// The query parameters of an address, decoded. Of "a=b=c" the value is "b"; of two with one name the later counts.
QVariantMap parameters(const QString &address);
QVariantMap parameters(const QUrl &url);                // a file has none
QString parameterForKey(const QUrl &url, const QString &key);           // null when there is none

// As reports name an address beside its host: "path?query", or nothing when it has no path.
QString pathAndQuery(const QUrl &url, bool marksEmptyQuery = true);

// Values of cookies; null when the escapes make no text.
QString decodedCookieValue(const QString &value);
QString encodedCookieValue(const QString &value);
