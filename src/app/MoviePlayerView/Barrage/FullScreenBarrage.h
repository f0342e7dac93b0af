#pragma once
#include "MoviePlayerView/Barrage/BarrageScrollView.h"
#include "MoviePlayerView/Barrage/BarrageSwitch.h"
#include "UIHelpper/Input/KeyboardTracker.h"
#include "UIHelpper/Input/TextInputField.h"

// What a full-screen layer has of bullet comments: their list, its switch and the button that brings the input, which
// the layer places among its own parts; and the input on its dimmed ground, which is these looks.
class FullScreenBarrage : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(FullScreenBarrage, BarrageScrollView *, barrageScrollView)
    SHOWS(FullScreenBarrage, bool, addBarrageBtn, true) // the comments are switched on
    SHOWS(FullScreenBarrage, bool, dismissInputBtn)     // the input is up
    OWNS(BarrageSwitcher, barrageSwitchBtn)
    OWNS(TextInputField, barrageTextField)
    OWNS(KeyboardTracker, keyboard)
public:
    explicit FullScreenBarrage(QObject *parent = nullptr);
    void setShowBarrage(bool isLayerShown);

    Q_INVOKABLE void clickAddBarrageButton() { barrageTextField->becomeFirstResponder(); }
    Q_INVOKABLE void clickDismissBtn() { barrageTextField->resignFirstResponder(); }

private:
    void clickBarrageSwitch();
    void showScrollView();
    bool m_isLayerShown = false;
};
