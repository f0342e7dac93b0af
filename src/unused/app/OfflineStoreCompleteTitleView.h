#pragma once
#include "UIHelpper/Views/Shows.h"
#include "platform/RunLoop.h"
#include <QtQml/qqmlregistration.h>

// Hangs on a hinge above the finished downloads, and says how the others are getting on.
class OfflineStoreCompleteTitleView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
public:
    enum Stage { Folded, MakingRoom, Unfolded, FoldingAway };
    Q_ENUM(Stage)
private:
    SHOWS(OfflineStoreCompleteTitleView, Stage, stage)
    SHOWS(OfflineStoreCompleteTitleView, QString, downloadStateButton)
    SHOWS(OfflineStoreCompleteTitleView, QString, downloadStateLabel)
    SHOWS(OfflineStoreCompleteTitleView, bool, show)    // the strip for editing, in place of the state
public:
    using QObject::QObject;
    void showEditState(bool isShown) { show = isShown; }
    void startUpdateTimer(const Call &action);          // every 2 s; one that runs goes on
    void stopUpdateTimer();
signals:
    void downloadDetailAction();
    void selectAllAction();
    void deleteAction();
private:
    bool m_isTimerRunning = false;
};
