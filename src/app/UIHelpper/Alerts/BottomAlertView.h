#pragma once
#include "UIHelpper/Alerts/BottomPanel.h"
#include <QVariant>
#include <functional>

// A question at the bottom of the screen with two answers.
class BottomAlertView : public BottomPanel
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(BottomAlertView, QString, message)
    SHOWS(BottomAlertView, QString, cancelButtonTitle)
    SHOWS(BottomAlertView, QString, confirmButtonTitle)
public:
    using BottomPanel::BottomPanel;
    using Answer = std::function<void(const QVariant &userObject)>;
    static void showBottomAlertView(const QString &message, const QString &cancelButtonTitle, Answer cancelBlock,
                                    const QString &confirmButtonTitle, Answer confirmBlock,
                                    const QVariant &userObject = {});   // any thread
    Q_INVOKABLE void decline() { answer(cancelBlock); } // the button; Escape and a tap beside the panel answer nothing
    Q_INVOKABLE void confirm() { answer(confirmBlock); }
private:
    void answer(const Answer &block);
    Answer cancelBlock, confirmBlock;
    QVariant userObject;
};
