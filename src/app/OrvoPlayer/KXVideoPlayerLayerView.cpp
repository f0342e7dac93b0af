/*
 * Keeps the newest picture and the layer's size, and from both works out the rectangle that the
 * picture fills. Either change runs the same calculation before its signal goes out, so listeners
 * find the rectangle up to date.
 */
#include "OrvoPlayer/KXVideoPlayerLayerView.h"

void KXVideoPlayerLayerView::showPicture(const Picture &picture)
{
    m_picture = picture;
    place();
    emit pictureChanged();
}

void KXVideoPlayerLayerView::setSize(const QSizeF &size, double pixelsPerPoint)
{
    m_size = size;
    m_pixelsPerPoint = pixelsPerPoint;
    place();
    emit pixelSizeChanged();
}

// On whole pixels, so that a picture made for this size is drawn as it is.
void KXVideoPlayerLayerView::place()
{
    const QSize own = m_picture.image.size(), area = pixelSize();
    // Without a picture there is nothing to fit, so the rectangle becomes empty.
    if (own.isEmpty()) {
        videoRect = QRectF();
        return;
    }
    // A quarter turn swaps the sides before fitting: 1920x1080 turned by 90 in an area of 1000x960
    // becomes 1080x1920, then 540x960, with its corner at (230, 0).
    const QSize fitted = (m_picture.rotation % 180 ? own.transposed() : own).scaled(area, Qt::KeepAspectRatio);
    const QPointF corner((area.width() - fitted.width()) / 2, (area.height() - fitted.height()) / 2);
    videoRect = QRectF(corner / m_pixelsPerPoint, QSizeF(fitted) / m_pixelsPerPoint);
}

#include "moc_KXVideoPlayerLayerView.cpp"
