#pragma once
#include "BarrageLoader/NewBarrageDataManager.h"
#include "UIHelpper/Views/Shows.h"
#include <QAbstractListModel>
#include <QPointF>
#include <QPointer>
#include <QtQml/qqmlregistration.h>

// The comments on the screen, the newest first.
class BarrageBubbles : public QAbstractListModel
{
public:
    using QAbstractListModel::QAbstractListModel;
    const QList<NewBarrageData> &all() const { return m_bubbles; }
    void add(const NewBarrageData &bubble);             // the 101st takes the oldest away
    void remove(const NewBarrageData &own);
    void clear();

    int rowCount(const QModelIndex & = {}) const override { return int(m_bubbles.size()); }
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

private:
    QList<NewBarrageData> m_bubbles;
};

// Bullet comments that rise from the bottom, one every 0.15 s. They wait while the viewer reads older ones.
// Each is taken away from the manager, so only the list on display may be visible.
class BarrageScrollView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *bubbles READ bubbles CONSTANT)
    Q_PROPERTY(int orientation MEMBER orientation CONSTANT)
public:
    enum Orientation { Portrait = 0, FullScreen = 1 };
    explicit BarrageScrollView(Orientation orientation = Portrait, QObject *parent = nullptr) : QObject(parent), orientation(orientation) {}
    ~BarrageScrollView() override;
    const int orientation;
    QPointer<NewBarrageDataManager> barrageDataManager;
    BarrageBubbles *const barrageViewArray = new BarrageBubbles(this);
    QAbstractItemModel *bubbles() const { return barrageViewArray; }

    void makeBarrageVisible();
    void makeBarrageInvisible();
    bool isFeeding() const { return m_isVisible && !m_isUserOperate; }
    void addBarrageWithBarrageContent(const QString &content);  // the viewer's own, at once
    bool sendBarrage(const QString &content, const Call &failed);       // and to the service; false: there is no manager
    void removeAllBarrageView() { barrageViewArray->clear(); }

    Q_INVOKABLE void tap(const QPointF &location) { emit tapped(location); }
    Q_INVOKABLE void scrollViewWillBeginDragging();
    Q_INVOKABLE void scrollViewDidEndMoving(bool isAtNewest);

signals:
    void tapped(const QPointF &location);               // for a list that lies on something that takes taps
    void didAddBarrage();
    void scrollToNewest();

private:
    void setIsUserOperate(bool isUserOperate);
    void goBackToNewest();
    void scheduleFeeding();
    void addBarrageToScreen(const NewBarrageData &data);
    bool m_isVisible = false, m_isUserOperate = false;
};
