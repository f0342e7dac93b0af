#pragma once
#include <QString>

class TextInputField;

inline QString withoutSpaces(QString text) { return text.remove(u' '); }
QString formatPhoneNumber(const QString &text);         // "138 0000 0001"

// Makes the field group what is typed into it, 13 characters at most; or stop that.
void setGroupsPhoneNumber(TextInputField *field, bool groups);
