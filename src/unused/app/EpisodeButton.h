#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// An episode's number, in a circle while it is the chosen one. "select" chooses among all of them by their tags; one that
// is for downloading shows a mark instead.
class EpisodeButton : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(EpisodeButton, QString, title)                // none: it takes no taps
    SHOWS(EpisodeButton, bool, isSelected)
    SHOWS(EpisodeButton, bool, isBackViewHidden, true)
    SHOWS(EpisodeButton, QString, downloadImage)
    SHOWS(EpisodeButton, bool, isDownloadImageHidden, true)
public:
    explicit EpisodeButton(QObject *parent = nullptr);
    static constexpr int noEpisode = 10000;
    int tag = noEpisode;

    void setTitle(int number);
    void setIsSelect(bool selected);
    bool isDownload() const { return m_isDownload; }
    void setIsDownload(bool download);                  // not before it has a tag
    void setEnable(int downloadTag);                    // 0 may be chosen, 2 is there already, any other is chosen
    void setDownloadStyle(bool isFree);

signals:
    void clicked();

private:
    void select(int chosenTag);
    bool m_isDownload = false;
    bool m_isFinished = false;
};
