#pragma once
#include <QHash>
#include <QObject>
#include <QStringList>
#include <QtQml/qqmlregistration.h>
#include <optional>

class CommentData;

// The service has accepted a comment: the lists load anew. The object is its video's id.
inline const QString freshCommentTableNotification = QStringLiteral("YRFreshCommentTable");

// The bar under a video's comments. It opens the input, and posts what comes back from it.
class CommentTabbarView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
public:
    using QObject::QObject;
    void setVideoID(qint64 videoID) { m_videoID = videoID; }
    Q_INVOKABLE void commentInputViewShow() { openInput({}, {}); }
    void setCommentInputViewInput(const CommentData &answered);
signals:
    void opened();

private:
    void openInput(const std::optional<QString> &relpyCommitID, const QString &relpyCommitByName);
    qint64 m_videoID = 0;
    QHash<QString, QStringList> m_unsentTexts;          // left, or refused, by user, video and comment: one for each next opening
};
