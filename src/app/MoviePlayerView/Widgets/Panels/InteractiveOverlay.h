#pragma once
#include "OrvoPlayer/KXVideoPlayer.h"
#include "UIHelpper/Views/ViewList.h"

class InteractiveVideo;

class OverlayTag : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(OverlayTag, QString, title)
    SHOWS(OverlayTag, QPointF, point)
    SHOWS(OverlayTag, bool, isShown)
public:
    using QObject::QObject;
signals:
    void clicked();
};

// The tags over a video in full screen, for one play. Every 0.8 s it looks where the picture lies and how far it is.
class InteractiveOverlay : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *tags READ tagList CONSTANT)
public:
    using QObject::QObject;
    static bool isSwitchedOn();                         // by the service
    void start(const QString &videoID, bool isLive, KXVideoPlayer *player);
    void stop();
    ViewList tags{this};
signals:
    void linkOpened(const QString &url);                // http or https
private:
    QAbstractItemModel *tagList() { return &tags; }
    void freshVideoPlusPlusPlayTime();
    void showMarks();
    InteractiveVideo *m_video = nullptr;
    QPointer<KXVideoPlayer> m_player;
    QRectF m_lastVideoRect;
    bool m_isLive = false;
};
