#include "BaseKit/Regex.h"
#include <QRegularExpression>

static bool matchesWhole(const QString &text, const QString &pattern)
{
    return QRegularExpression(QRegularExpression::anchoredPattern(pattern), QRegularExpression::UseUnicodePropertiesOption)
        .match(text)
        .hasMatch();
}

bool isTelephone(const QString &text) { return !text.isEmpty(); }
bool isPassword(const QString &text) { return matchesWhole(text, "[A-Za-z0-9_]{6,20}"); }
bool isUserName(const QString &text) { return matchesWhole(text, "[A-Za-z0-9]{3,20}"); }
bool isNumber(const QString &text) { return matchesWhole(text, R"(-?\d+.?\d?)"); }
bool isEmail(const QString &text) { return matchesWhole(text, R"([A-Z0-9a-z._%+-]+@[A-Za-z0-9.-]+\.[A-Za-z]{2,4})"); }
bool isUrl(const QString &text) { return matchesWhole(text, R"(https?://([\w-]+\.)+[\w-]+(/[\w ./?%&=-]*)?)"); }
