#include "LoginView/Form/PhoneNumber.h"
#include "UIHelpper/Input/TextInputField.h"

// Its row shows the "+86" before it.
static QString numberIn(QString text)
{
    text.remove(u' ').remove(u'-');
    return text.startsWith(QLatin1String("+86")) ? text.mid(3) : text;
}

QString formatPhoneNumber(const QString &text)
{
    QString grouped = numberIn(text);
    for (const int space : {3, 8})
        if (grouped.size() > space)
            grouped.insert(space, u' ');
    return grouped;
}

void setGroupsPhoneNumber(TextInputField *field, bool groups)
{
    field->maximumLength = groups ? 13 : 0;
    field->reformat = nullptr;
    if (!groups)
        return;
    field->reformat = [field](QString &text, int &cursor) {
        const QString before = field->text;
        QString digits = numberIn(text);
        int digitsBefore = int(numberIn(text.left(cursor)).size());
        if (text.size() == before.size() - 1 && digits == numberIn(before)) {
            // Only a space went, and would come back: the digit beyond it goes.
            const bool isBackspace = cursor < field->cursorPosition() && digitsBefore > 0;
            digits.remove(isBackspace ? --digitsBefore : digitsBefore, 1);
        }
        text = formatPhoneNumber(digits);
        cursor = int(formatPhoneNumber(digits.left(digitsBefore)).size());
    };
}
