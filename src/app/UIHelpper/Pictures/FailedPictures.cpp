#include "UIHelpper/Pictures/FailedPictures.h"
#include "platform/NotificationCenter.h"

static const QString again = QStringLiteral("tryFailedPicturesAgain");

FailedPictures::FailedPictures(QObject *parent) : QObject(parent)
{
    for (const QString &name : {again, QStringLiteral("NetworkStatusChanged")})
        NotificationCenter::observe(this, name, [this](const Notification &) { attempt = attempt + 1; });
}

void FailedPictures::tryAgain() { NotificationCenter::post(again); }

#include "moc_FailedPictures.cpp"
