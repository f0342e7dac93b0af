/*
 * Covers the window to take one comment: with a callback it shows the strip and asks for the
 * keyboard, without one it stays a plain cover. Sending and leaving both end in tapGestureAction,
 * which takes the view off the window.
 */
#include "Comments/BlurCommentInputView.h"
#include "Comments/CommentSender.h"
#include "UIHelpper/Pages/KeyWindow.h"

BlurCommentInputView::BlurCommentInputView(QObject *parent) : QObject(parent)
{
    setRelpyCommitByName({});
    connect(inputTextView, &TextInputField::returnPressed, this, &BlurCommentInputView::send);
}

void BlurCommentInputView::setRelpyCommitByName(const QString &name)
{
    inputTextView->placeholder = name.isEmpty() ? QStringLiteral("发表评论") : "回复" + name;
}

void BlurCommentInputView::loadInputViewWithBlock(SendBlock sendBlock)
{
    m_sendBlock = std::move(sendBlock);
    m_rotateLock = OrvoPlayerUtils::turning().hold(Holds::PageOver);
    inputBgView = bool(m_sendBlock);
    KeyWindow::shared().addSubview(this);
    if (!m_sendBlock)
        return;
    keyboard->setObserving(true);
    inputTextView->becomeFirstResponder();
}

void BlurCommentInputView::send()
{
    if (!m_sendBlock || !CommentSender::isLongEnough(inputTextView))
        return;
    // The callback is emptied before it runs, so tapGestureAction below finds none and doesn't
    // report the sent text as left unsent.
    std::exchange(m_sendBlock, {})(inputTextView->text);
    tapGestureAction();
}

void BlurCommentInputView::tapGestureAction()
{
    inputTextView->resignFirstResponder();
    if (std::exchange(m_sendBlock, {}))
        emit leftUnsent(inputTextView->text);
    KeyWindow::shared().removeSubview(this);
}

#include "moc_BlurCommentInputView.cpp"
