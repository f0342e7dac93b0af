#pragma once
#include "UIHelpper/Input/KeyboardTracker.h"
#include "UIHelpper/Input/TextInputField.h"
#include "platform/Weak.h"

class CommentInputViewDelegate : public Delegate
{
public:
    virtual void didClickSend() {}
};

// The input of the viewer's own page. It rests below the page's edge and comes up with the keyboard.
class CommentInputView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputArea, inputTextView)
    OWNS(KeyboardTracker, keyboard)
public:
    explicit CommentInputView(QObject *parent = nullptr);
    Weak<CommentInputViewDelegate> commentInputViewDelegate;
    Q_INVOKABLE void scrollViewWillBeginDragging() { inputTextView->resignFirstResponder(); }
};
