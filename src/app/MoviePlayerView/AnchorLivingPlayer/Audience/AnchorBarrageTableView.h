#pragma once
#include "BarrageLoader/BarrageOperation.h"
#include "MoviePlayerView/AnchorLivingPlayer/Audience/AnchorRoom.h"
#include "NetworkModel/Ask.h"
#include "UIHelpper/Views/ViewList.h"
#include <QtQml/qqmlregistration.h>

// The column of a room's comments. It reads them as often as the service says, and lets one in each second.
class AnchorBarrageTableView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *rowList READ rowList CONSTANT)
public:
    explicit AnchorBarrageTableView(const AnchorRoom &room = {}, QObject *parent = nullptr) : QObject(parent), m_room(room) {}
    ViewList rows{this};                                // AnchorBarrageViews, the newest last

    void startOperation();                              // from where the last read ended
    void startBarrageTimer();
    void stopBarrageTimer();
    void stopTime();                                    // both; the rows fade on

private:
    QAbstractItemModel *rowList() { return &rows; }
    void readAgainAfter(qint64 seconds);
    void take(const std::shared_ptr<BarrageData> &read);
    void addMessageView();

    const AnchorRoom m_room;
    QList<std::shared_ptr<Barrage>> m_barrageArray;     // still to be shown, of the last reply that brought any
    QVariant m_currentTimeKey;
    Ask<BarrageOperation> m_barrageHttpOperation;
};
