#pragma once
#include "UIHelpper/Alerts/BottomPanel.h"
#include <QStringList>
#include <functional>

// Choices that rise from the bottom, with "取消" or the like under them.
class ActionSheet : public BottomPanel
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ActionSheet, QString, title)
    SHOWS(ActionSheet, QStringList, details)            // what the choice is about, beside its picture
    SHOWS(ActionSheet, QString, picture)
    SHOWS(ActionSheet, QStringList, buttonTitles)
    SHOWS(ActionSheet, QString, cancelButtonTitle)
public:
    explicit ActionSheet(const QStringList &buttonTitles = {}, const QString &cancelButtonTitle = {},
                         std::function<void(int index)> clickedButtonAtIndex = {})
        : clicked(std::move(clickedButtonAtIndex))
    {
        this->buttonTitles = buttonTitles;
        this->cancelButtonTitle = cancelButtonTitle;
    }
    Q_INVOKABLE void click(int index)                   // cancelling comes after the last choice
    {
        if (isLeaving)
            return;
        dismissAnimation();
        if (clicked)
            clicked(index);
    }
    void cancel() override { click(int(buttonTitles.value().size())); }
private:
    std::function<void(int)> clicked;
};
