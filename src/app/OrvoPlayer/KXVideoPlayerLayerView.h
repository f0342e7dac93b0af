#pragma once
#include "UIHelpper/Views/Shows.h"
#include "platform/Picture.h"
#include <QRectF>
#include <QtQml/qqmlregistration.h>

// The picture of a player: as large as fits, in the middle. The last one stays until something else is opened.
class KXVideoPlayerLayerView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(KXVideoPlayerLayerView, QRectF, videoRect)    // where in the layer the picture lies, without the bars around it
public:
    using QObject::QObject;
    const Picture &picture() const { return m_picture; }
    void showPicture(const Picture &picture);

    QSize pixelSize() const { return (m_size * m_pixelsPerPoint).toSize(); }   // empty while it has no looks
    void setSize(const QSizeF &size, double pixelsPerPoint = 1);

signals:
    void pictureChanged();
    void pixelSizeChanged();

private:
    void place();
    Picture m_picture;
    QSizeF m_size{0, 0};
    double m_pixelsPerPoint = 1;
};
