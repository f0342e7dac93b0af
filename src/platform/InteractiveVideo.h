#pragma once
#include "platform/Http.h"
#include <QObject>
#include <QRectF>

// Posted with the InteractiveVideo as their object.
inline const QString overlayLoadCompleteNotification = QStringLiteral("InteractiveVideoLoadComplete");
inline const QString overlayLoadErrorNotification = QStringLiteral("InteractiveVideoLoadError");        // "TagState" says why
inline const QString overlayLinkOpenNotification = QStringLiteral("InteractiveVideoLinkOpen");          // "LinkUrl"

// The marks that a service lays over a video, each for a place in the picture and a time. Main thread.
class InteractiveVideo : public QObject
{
    Q_OBJECT
public:
    static void setAppKey(const QString &key, const QUrl &service);     // nothing loads without
    InteractiveVideo(const QString &identifier, int videoType, bool isLive, QObject *parent = nullptr);

    bool isBubbleEnabled = true, isTagEnabled = true, isWindmillEnabled = true;     // the kinds of marks; set before loading
    void startLoading();
    void updateFrame(const QRectF &frame, const QRectF &videoRect, bool isFullScreen);
    void updateCurrentPlaybackTime(qint64 milliseconds);                // what is live has none

    struct Mark
    {
        QString title, link;
        QPointF place;                                  // in the picture, 0 to 1
        qint64 from = 0, to = 0;                        // milliseconds; without an end it stays
    };
    const QList<Mark> &marks() const { return m_marks; }
    bool isShown(const Mark &mark) const;
    QPointF pointOf(const Mark &mark) const;            // in the frame
    void open(const Mark &mark);                        // the viewer has tapped it

signals:
    void changed();

private:
    void loaded(const QByteArray &body);
    void fail(const QString &why);

    const QVariantMap m_question;
    const bool m_isLive;
    HttpQueue m_queue;
    QList<Mark> m_marks;
    QRectF m_picture;                                   // empty unless in full screen
    qint64 m_time = 0;
};
