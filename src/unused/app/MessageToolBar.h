#pragma once
#include "UIHelpper/Input/TextInputField.h"

// A plain bar to type a message in. Its looks are as high as the text needs (implicitHeight).
class MessageToolBar : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputArea, growingTextView)
public:
    explicit MessageToolBar(QObject *parent = nullptr) : QObject(parent)
    {
        growingTextView->placeholder = "说点什么吧";
        connect(growingTextView, &TextInputField::returnPressed, this, [this] {
            if (!growingTextView->text.value().isEmpty())
                emit sendPressed();
        });
    }
signals:
    void sendPressed();                                 // only with a text
};
