/*
 * Ties a text field to login, keyboard and window: editing begins only for a signed-in viewer, and
 * a return that passes the length check goes to the delegate.
 */
#include "Comments/CommentInputView.h"
#include "Comments/CommentSender.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Ways.h"

CommentInputView::CommentInputView(QObject *parent) : QObject(parent)
{
    inputTextView->placeholder = "发表评论";
    inputTextView->maximumLength = 150;
    inputTextView->shouldBeginEditing = [] {
        if (UserInfoAccesser::isLogin())
            return true;
        Ways::openLogin(0, false);
        return false;
    };
    connect(inputTextView, &TextInputField::isEditingChanged, this, [this] {
        keyboard->setObserving(inputTextView->isEditing);
        // The window's panel follows the editing state; the callback given to it ends the editing,
        // which brings this handler round again with false.
        KeyWindow::shared().setPanelOpen(this, inputTextView->isEditing, [this] { inputTextView->resignFirstResponder(); });
    });
    connect(inputTextView, &TextInputField::returnPressed, this, [this] {
        if (commentInputViewDelegate && CommentSender::isLongEnough(inputTextView))
            commentInputViewDelegate->didClickSend();
    });
}

#include "moc_CommentInputView.cpp"
