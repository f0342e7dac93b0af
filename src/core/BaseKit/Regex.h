#pragma once
#include <QString>

// Whether a whole text has a form.
bool isTelephone(const QString &text);                  // any text but the empty one: the service knows the numbers
bool isPassword(const QString &text);                   // 6 to 20 ASCII letters, digits and "_"
bool isUserName(const QString &text);                   // 3 to 20 ASCII letters and digits
bool isNumber(const QString &text);
bool isEmail(const QString &text);
bool isUrl(const QString &text);
