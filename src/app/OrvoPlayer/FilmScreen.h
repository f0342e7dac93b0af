#pragma once
#include "OrvoPlayer/KXVideoPlayerLayerView.h"
#include <QPointer>
#include <QQuickItem>

// Draws the pictures of a layer, and tells it how large they are wanted.
class FilmScreen : public QQuickItem
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(KXVideoPlayerLayerView *of READ of WRITE setOf NOTIFY ofChanged)
public:
    explicit FilmScreen(QQuickItem *parent = nullptr);
    KXVideoPlayerLayerView *of() const { return m_layer; }
    void setOf(KXVideoPlayerLayerView *layer);

signals:
    void ofChanged();

protected:
    void geometryChange(const QRectF &to, const QRectF &from) override;
    void itemChange(ItemChange change, const ItemChangeData &data) override;
    QSGNode *updatePaintNode(QSGNode *old, UpdatePaintNodeData *) override;

private:
    void tellSize();
    QPointer<KXVideoPlayerLayerView> m_layer;
};
