#pragma once
#include "ServiceApi/PlayHistory.h"
#include "UIHelpper/Views/RowList.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// The three videos that were watched last.
class UserTableHeaderView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(UserTableHeaderView, bool, isKnown)           // else there may be others
    Q_PROPERTY(QAbstractItemModel *items READ items CONSTANT)
public:
    using QObject::QObject;
    static constexpr int itemCount = 3;
    RowList *items() { return &m_items; }
    void setContent(const QList<std::shared_ptr<UserPlayRecordVideo>> &records);
    void drop(const QList<qint64> &videoIds);
signals:
    void topBtnClicked();
    void itemBtnClicked(qint64 videoId);
private:
    RowList m_items{this};
};
