#include "MoviePlayerView/Barrage/LivePlayerInputView.h"
#include "UIHelpper/Pages/KeyWindow.h"

LivePlayerInputView::LivePlayerInputView(QObject *parent) : QObject(parent)
{
    textField->placeholder = "来一发弹幕";
    textField->shouldBeginEditing = [] { return BarrageWriting::mayBegin(1); };
    connect(textField, &TextInputField::returnPressed, this, [this] { BarrageWriting::send(textField, m_finishBlock); });
    connect(textField, &TextInputField::isEditingChanged, this, &LivePlayerInputView::followKeyboard);
    connect(keyboard, &KeyboardTracker::isUpChanged, this, &LivePlayerInputView::followKeyboard);
    receiveKeyboardNotif(true);
}

// The keyboard of another field, such as the login page's, is none of its business.
void LivePlayerInputView::followKeyboard()
{
    hideButton = keyboard->isUp && textField->isEditing;
    KeyWindow::shared().setPanelOpen(this, hideButton, [this] { dismissKeyboard(); });
    if (!hideButton)
        m_rotateLock.reset();
    else if (!m_rotateLock)
        m_rotateLock = OrvoPlayerUtils::turning().hold(Holds::PageOver);
}

#include "moc_LivePlayerInputView.cpp"
