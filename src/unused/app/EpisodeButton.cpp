/*
 * Holds what an episode's button shows, which is either a circle for the chosen one or a download
 * mark. Choices arrive by the "select" notification and are compared with `tag`; once the button
 * is for downloading they are ignored, and `setEnable` decides its looks.
 */
#include "unused/app/EpisodeButton.h"
#include "platform/NotificationCenter.h"

EpisodeButton::EpisodeButton(QObject *parent) : QObject(parent)
{
    NotificationCenter::observe(this, "select", [this](const Notification &chosen) { select(chosen.object.toInt()); });
}

void EpisodeButton::setTitle(int number)
{
    setIsSelect(false);
    title = QString::number(number);
}

void EpisodeButton::setIsSelect(bool selected)
{
    isSelected = selected;
    isBackViewHidden = !selected;
}

void EpisodeButton::select(int chosenTag)
{
    // A button without a tag stays unchosen even if 10000 itself is sent.
    if (!m_isDownload)
        setIsSelect(chosenTag != noEpisode && chosenTag == tag);
}

void EpisodeButton::setIsDownload(bool download)
{
    if (tag == noEpisode)
        return;
    m_isDownload = download;
    isDownloadImageHidden = false;
    isBackViewHidden = true;
}

void EpisodeButton::setEnable(int downloadTag)
{
    m_isFinished = downloadTag == 2;
    if (m_isFinished)
        downloadImage = QStringLiteral("choice-iconB");
    else
        setDownloadStyle(downloadTag == 0);
}

void EpisodeButton::setDownloadStyle(bool isFree)
{
    // A finished episode keeps its mark; only `setEnable` with a number other than 2 lifts this.
    if (m_isFinished)
        return;
    isSelected = !isFree;
    downloadImage = isFree ? QString() : QStringLiteral("choice-iconA");
}

#include "moc_EpisodeButton.cpp"
