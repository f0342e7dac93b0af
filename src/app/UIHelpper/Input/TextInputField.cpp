#include "UIHelpper/Input/TextInputField.h"
#include "platform/Surroundings.h"
#include <QGuiApplication>
#include <QInputMethod>
#include <QInputMethodEvent>
#include <QPointer>
#include <QTextBoundaryFinder>

static TextInputField *editedField = nullptr;
static QPointer<TextInputField> lastField;

TextInputField::~TextInputField()
{
    if (editedField != this)
        return;
    editedField = nullptr;
    // Later: those who listen may be going with this field.
    QMetaObject::invokeMethod(&Surroundings::phone(), [] {
        if (!editedField)
            Surroundings::phone().hideKeyboard();
    }, Qt::QueuedConnection);
}

TextInputField *TextInputField::firstResponder() { return editedField; }
TextInputField *TextInputField::lastResponder() { return lastField; }

bool TextInputField::becomeFirstResponder()
{
    if (editedField == this)
        return true;
    if (shouldBeginEditing && !shouldBeginEditing())
        return false;
    commit();
    lastField = this;
    if (TextInputField *before = std::exchange(editedField, this))
        before->isEditing = false;
    isEditing = true;
    if (editedField == this)
        Surroundings::phone().showKeyboard();
    return true;
}

void TextInputField::resignFirstResponder()
{
    if (editedField != this)
        return;
    commit();
    editedField = nullptr;
    isEditing = false;
    if (!editedField)
        Surroundings::phone().hideKeyboard();
}

void TextInputField::endEditing()
{
    if (editedField)
        editedField->resignFirstResponder();
}

void TextInputField::commit()
{
    if (!editedField || !qobject_cast<QGuiApplication *>(QCoreApplication::instance()))
        return;
    QObject *const input = QGuiApplication::focusObject();
    const QString composed = input ? input->property("preeditText").toString() : QString();
    const QVariant before = input ? input->property("text") : QVariant();
    const auto isOpen = [&] {
        return !composed.isEmpty() && input == QGuiApplication::focusObject() && input->property("text") == before;
    };
    QGuiApplication::inputMethod()->commit();
    if (isOpen())
        QGuiApplication::inputMethod()->reset();        // where fcitx's plugin lets the word join; it would do so later, too
    if (!isOpen())
        return;
    QInputMethodEvent joining;                          // Qt 6.8 leaves it to ibus, whose pinyin drops the word
    joining.setCommitString(composed);
    QCoreApplication::sendEvent(input, &joining);
}

static QString withoutLineBreaks(QString text) { return text.remove(u'\r').remove(u'\n'); }

void TextInputField::edit(QString entered, int cursor)
{
    if (cursor < 0)
        cursor = int(entered.size());
    if (!hasLines()) {                                  // what is pasted often brings one along, unseen
        cursor = int(withoutLineBreaks(entered.left(cursor)).size());
        entered = withoutLineBreaks(entered);
    }
    if (reformat)
        reformat(entered, cursor);
    if (maximumLength > 0 && entered.size() > maximumLength) {
        QTextBoundaryFinder characters(QTextBoundaryFinder::Grapheme, entered);     // an emoji may be joined of several
        characters.setPosition(maximumLength);
        entered.truncate(characters.isAtBoundary() ? maximumLength : characters.toPreviousBoundary());
    }
    cursor = std::min(cursor, int(entered.size()));
    text = entered;
    emit moveCursor(cursor);
    m_cursor = cursor;
    emit edited();
}

void TextInputField::pressReturn()
{
    commit();
    emit returnPressed();
}
