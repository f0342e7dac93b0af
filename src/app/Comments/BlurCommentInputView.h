#pragma once
#include "PlayerState/OrvoPlayerUtils.h"
#include "UIHelpper/Input/KeyboardTracker.h"
#include "UIHelpper/Input/TextInputField.h"

// Covers the window until the viewer sends a comment or taps beside it. Without a callback it is that cover alone.
class BlurCommentInputView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(BlurCommentInputView, bool, inputBgView)      // whether there is a strip to type in
    OWNS(TextInputArea, inputTextView)
    OWNS(KeyboardTracker, keyboard)
public:
    using SendBlock = std::function<void(const QString &text)>;
    explicit BlurCommentInputView(QObject *parent = nullptr);
    void setRelpyCommitByName(const QString &name);
    void loadInputViewWithBlock(SendBlock sendBlock);   // the window owns it from now on

    Q_INVOKABLE void tapGestureAction();
    Q_INVOKABLE void goBack() { tapGestureAction(); }
    Q_INVOKABLE void makeWay() { tapGestureAction(); }

signals:
    void leftUnsent(const QString &text);

private:
    void send();
    SendBlock m_sendBlock;
    Holds::Hold m_rotateLock;
};
