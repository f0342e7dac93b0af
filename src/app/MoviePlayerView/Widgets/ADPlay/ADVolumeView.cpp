#include "MoviePlayerView/Widgets/ADPlay/ADVolumeView.h"
#include "platform/NotificationCenter.h"
#include "platform/Surroundings.h"

static bool isMutedByButton = false;                    // portrait and full screen have a button each
static const QString changeNotification = QStringLiteral("ADVolumeChangeNotification");

ADVolumeView::ADVolumeView(QObject *parent) : QObject(parent), m_volumeValue(Surroundings::phone().volume())
{
    freshStatus();
    NotificationCenter::observe(this, volumeNotification,
                                [this](const Notification &posted) { volumeChanged(posted.userInfo[volumeKey].toDouble()); });
}

ADVolumeView::~ADVolumeView() { resumeSound(false); }

void ADVolumeView::clickButton()
{
    if (isSoundOff)
        resumeSound(true);
    else
        OffSound();
}

void ADVolumeView::OffSound()
{
    isMutedByButton = true;
    Surroundings::phone().setVolume(0);
    NotificationCenter::post(changeNotification, 0);
}

void ADVolumeView::resumeSound(bool notify)
{
    isMutedByButton = false;
    if (Surroundings::phone().volume() == m_volumeValue)
        return;
    Surroundings::phone().setVolume(m_volumeValue);
    if (notify)
        NotificationCenter::post(changeNotification, 1);
}

void ADVolumeView::volumeChanged(double volume)
{
    if (volume > 0)
        isMutedByButton = false;                        // with the phone's own keys
    if (!isMutedByButton)
        m_volumeValue = volume;
    freshStatus();
}

void ADVolumeView::freshStatus() { isSoundOff = Surroundings::phone().volume() == 0; }

#include "moc_ADVolumeView.cpp"
