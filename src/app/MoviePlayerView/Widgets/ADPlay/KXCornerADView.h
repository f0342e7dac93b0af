#pragma once
#include "UIHelpper/Views/Shows.h"
#include "Vast/DVVideoAd.h"
#include "platform/Http.h"
#include <QtQml/qqmlregistration.h>

// A picture in the corner of the film that comes and goes by its ad's timetable, until the viewer closes it.
class KXCornerADView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(KXCornerADView, QUrl, animateView)            // the picture's own bytes, still or moving
    SHOWS(KXCornerADView, bool, isHidden, true)
    SHOWS(KXCornerADView, bool, isIn)                   // at its place or on the way there
public:
    using QObject::QObject;
    ~KXCornerADView() override { cancelFetch(); }
    enum State { SlideIn = 0, SlideOut = 1, Dismissed = 2 };

    void setUpWithADInfo(const std::shared_ptr<DVVideoAd> &ad);
    void updatePlayingTime(int seconds);
    void changeCornerADViewState(State state);
    Q_INVOKABLE void dismissCornerAD();
    Q_INVOKABLE void click() { if (action) action(); }

    std::function<void()> action;
    bool isDismissed = false;
    bool isSuperviewHidden = false;                     // nobody would see it, so it doesn't count as seen
    QVariantMap trackEventsInfo;

private:
    bool canBeDisplayed() const;
    void showCreative(const QByteArray &data);
    void cancelFetch();
    std::shared_ptr<DVFloatVideoAd> m_ad;
    std::shared_ptr<HttpOperation> m_fetch;
    HttpQueue m_queue;
};
