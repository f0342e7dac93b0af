#include "LoginView/Form/PhoneNumber.h"
#include "UIHelpper/Input/TextInputField.h"

QString formatPhoneNumber(const QString &text)
{
    QString grouped = withoutSpaces(text);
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
        QString digits = withoutSpaces(text);
        int digitsBefore = int(withoutSpaces(text.left(cursor)).size());
        if (text.size() == before.size() - 1 && digits == withoutSpaces(before)) {
            // Only a space went, and would come back: the digit beyond it goes.
            const bool isBackspace = cursor < field->cursorPosition() && digitsBefore > 0;
            digits.remove(isBackspace ? --digitsBefore : digitsBefore, 1);
        }
        text = formatPhoneNumber(digits);
        cursor = int(formatPhoneNumber(digits.left(digitsBefore)).size());
    };
}
