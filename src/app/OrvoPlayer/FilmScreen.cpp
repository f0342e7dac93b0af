#include "OrvoPlayer/FilmScreen.h"
#include <QQuickWindow>
#include <QSGImageNode>

FilmScreen::FilmScreen(QQuickItem *parent) : QQuickItem(parent) { setFlag(ItemHasContents); }

void FilmScreen::setOf(KXVideoPlayerLayerView *layer)
{
    if (m_layer)
        m_layer->disconnect(this);
    m_layer = layer;
    if (layer)
        connect(layer, &KXVideoPlayerLayerView::pictureChanged, this, &QQuickItem::update);
    tellSize();
    emit ofChanged();
}

void FilmScreen::geometryChange(const QRectF &to, const QRectF &from)
{
    QQuickItem::geometryChange(to, from);
    tellSize();
}

void FilmScreen::itemChange(ItemChange change, const ItemChangeData &data)
{
    QQuickItem::itemChange(change, data);
    if (change == ItemSceneChange || change == ItemDevicePixelRatioHasChanged)
        tellSize();
}

void FilmScreen::tellSize()
{
    if (m_layer && window())
        m_layer->setSize(size(), window()->effectiveDevicePixelRatio());
    update();
}

QSGNode *FilmScreen::updatePaintNode(QSGNode *old, UpdatePaintNodeData *)
{
    if (!m_layer || m_layer->picture().image.isNull()) {
        delete old;
        return nullptr;
    }
    const Picture &picture = m_layer->picture();
    auto *turn = old ? static_cast<QSGTransformNode *>(old) : new QSGTransformNode;
    auto *image = old ? static_cast<QSGImageNode *>(turn->firstChild()) : window()->createImageNode();
    const QRectF place = m_layer->videoRect;
    const QSizeF size = picture.rotation % 180 ? place.size().transposed() : place.size();
    image->setTexture(window()->createTextureFromImage(picture.image));
    image->setOwnsTexture(true);
    image->setSourceRect(picture.image.rect());
    image->setRect(QRectF(QPointF(-size.width() / 2, -size.height() / 2), size));
    image->setFiltering(QSGTexture::Linear);
    turn->setMatrix(QTransform::fromTranslate(place.center().x(), place.center().y()).rotate(picture.rotation));
    if (!old)
        turn->appendChildNode(image);
    return turn;
}

#include "moc_FilmScreen.cpp"
