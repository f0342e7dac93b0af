#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QPointer>
#include <QRectF>
#include <QtQml/qqmlregistration.h>

// The picture of a player. Whatever plays is drawn into the video sink of the looks, as long as there are any.
class KXVideoPlayerLayerView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(KXVideoPlayerLayerView, bool, isPrepared)     // the first thing to play sets it, or who knows that it comes soon
    SHOWS(KXVideoPlayerLayerView, QRectF, videoRect)    // where in the layer the picture lies, without the bars around it
public:
    using QObject::QObject;
    QObject *videoSink() const { return m_videoSink; }
    Q_INVOKABLE void setVideoSink(QObject *sink)
    {
        m_videoSink = sink;
        emit videoSinkChanged();
    }
    Q_INVOKABLE void setVideoRect(const QRectF &rect) { videoRect = rect; }
signals:
    void videoSinkChanged();
private:
    QPointer<QObject> m_videoSink;
};
