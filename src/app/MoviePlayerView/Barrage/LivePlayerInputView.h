#pragma once
#include "MoviePlayerView/Barrage/BarrageSwitch.h"
#include "MoviePlayerView/Barrage/BarrageWriting.h"
#include "PlayerState/OrvoPlayerUtils.h"
#include "UIHelpper/Input/KeyboardTracker.h"
#include "UIHelpper/Input/TextInputField.h"

// The input under the bullet comments of an upright live page. Its looks fill the bar that it is at the bottom of.
class LivePlayerInputView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LivePlayerInputView, bool, isSpeakSwitchShown)
    SHOWS(LivePlayerInputView, bool, isTextFieldHidden) // there are no comments
    SHOWS(LivePlayerInputView, bool, hideButton)        // over all that is above it, while it rides on the keyboard
    OWNS(SpeakSwitch, speakSwitch)
    OWNS(TextInputArea, textField)
    OWNS(KeyboardTracker, keyboard)
public:
    explicit LivePlayerInputView(QObject *parent = nullptr);
    void onInputFinished(BarrageWriting::Take finishBlock) { m_finishBlock = std::move(finishBlock); }
    void updateShowSpeakSwitch(bool isShown) { isSpeakSwitchShown = isShown; }
    void receiveKeyboardNotif(bool receives) { keyboard->setObserving(receives); }
    Q_INVOKABLE void dismissKeyboard() { textField->resignFirstResponder(); }

private:
    void followKeyboard();
    BarrageWriting::Take m_finishBlock;
    Holds::Hold m_rotateLock;
};
