#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Videos.h"
#include "ServiceApi/Votes.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Widgets/TabbarButton.h"
#include "UserPages/Records/LikeButton.h"

// What the video is, what people think of it, and what can be done with it.
class AnthologyDetailCell : public QObject, public AlertViewDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AnthologyDetailCell, QString, title)
    SHOWS(AnthologyDetailCell, QString, playCount)
    SHOWS(AnthologyDetailCell, QString, descLabel)
    SHOWS(AnthologyDetailCell, bool, isExpanded)
    SHOWS(AnthologyDetailCell, bool, isDownloadable)
    OWNS(TabbarButton, likeButton)
    OWNS(TabbarButton, unlikeButton)
    OWNS(LikeButton, storeButton)
public:
    explicit AnthologyDetailCell(QObject *parent = nullptr);
    using VideoInfo = std::shared_ptr<PhoneVideoInfo>;
    VideoInfo videoInfo;
    int downloadType = 1;                               // of the list that plays

    void freshData(const VideoInfo &info);              // a new video starts collapsed
    Q_INVOKABLE void expand() { isExpanded = !isExpanded; }
    Q_INVOKABLE void share();
    Q_INVOKABLE void downloadButton();
    static QString setLikeFormat(qint64 count);

    void alertView(AlertView *alert, int clickedButtonAtIndex) override;

private:
    void resetButton();
    void sendSupport(const QString &support);
    void showCounts(const std::shared_ptr<SupportObject> &counts);
    void plusSupportNum();
    void freshSupportNum();
    Ask<SupportOperation> m_counts, m_vote;
    qint64 m_videoId = 0;
    qint64 m_likes = 0, m_dislikes = 0;
    bool m_isSupport = false;
};
