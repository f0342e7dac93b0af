#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Votes.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

class AnchorVoteDelegate : public Delegate
{
public:
    virtual void voteActionWithImgName(const QString &name) = 0;
};

// The coin that gives a star one vote, and the hearts that rise from it. Whoever hears "VoteActionNotification" counts down.
class AnchorVoteAnimationView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AnchorVoteAnimationView, bool, isHidden)
    SHOWS(AnchorVoteAnimationView, bool, hasBadge)      // for a viewer who is signed in
    SHOWS(AnchorVoteAnimationView, int, votesNum)       // that are left
public:
    enum Type { OwnHeart = 0, DelegatesHeart = 1 };     // who shows the viewer's vote
    explicit AnchorVoteAnimationView(qint64 sid = 0, Type type = OwnHeart, QObject *parent = nullptr);
    Weak<AnchorVoteDelegate> voteDelegate;

    Q_INVOKABLE void addHeartAction();
    void addHeart();
    void setVotesNum(int votes);

signals:
    void floatHeart(const QString &name);
    void votesFound(int votes);                         // the service knows of some that weren't shown
    void voteFailed();                                  // one that has been counted

private:
    void askForVotes();
    const qint64 m_sid;
    const Type m_type;
    Ask<UserVotesOperation> m_funVotesHttpOperation;
};
