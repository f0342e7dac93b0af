#include "UIHelpper/Pictures/FailedPictures.h"
#include "platform/NotificationCenter.h"
#include "platform/RunLoop.h"

static const QString again = QStringLiteral("tryFailedPicturesAgain");

FailedPictures::FailedPictures(QObject *parent) : QObject(parent)
{
    for (const QString &name : {again, QStringLiteral("NetworkStatusChanged")})
        NotificationCenter::observe(this, name, [this](const Notification &) {
            m_pause = shortestPause;
            attempt = attempt + 1;
        });
}

void FailedPictures::failed()
{
    if (std::exchange(m_isWaiting, true))
        return;
    DelayedCalls::after(m_pause, this, "tryAgain", [this] {
        m_isWaiting = false;
        m_pause = std::min(2 * m_pause, longestPause);
        attempt = attempt + 1;
    });
}

void FailedPictures::tryAgain() { NotificationCenter::post(again); }

#include "moc_FailedPictures.cpp"
