#pragma once
#include "ServiceApi/Episodes.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

using InteractionTips = QList<std::shared_ptr<InteractionTipsModel>>;

// An invitation at the player's right edge. It opens wide with its text, folds to its picture, then dims.
class InteractionTipsView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(InteractionTipsView, bool, isHidden, true)
    SHOWS(InteractionTipsView, bool, isIn)              // at the edge or on the way there
    SHOWS(InteractionTipsView, bool, isExpanded, true)
    SHOWS(InteractionTipsView, bool, isDimmed)
    SHOWS(InteractionTipsView, QString, tipsIcon)
    SHOWS(InteractionTipsView, QString, tipsLabel)
public:
    using QObject::QObject;
    InteractionTips tipsInfos;
    double shrinkDelay = 10, dimDelay = 3;              // seconds
    bool isManualDismissed = false;
    std::function<void()> action, closeAction;

    const std::shared_ptr<InteractionTipsModel> &currentTipsInfo() const { return m_current; }
    void setCurrentTipsInfo(const std::shared_ptr<InteractionTipsModel> &tip);
    void slideIn();                                     // unless it shows
    void slideOut();                                    // 0.2 s

    Q_INVOKABLE void click() { if (action) action(); }
    Q_INVOKABLE void clickClose() { if (closeAction) closeAction(); }

private:
    void expand();
    void shrink();
    std::shared_ptr<InteractionTipsModel> m_current;
};
