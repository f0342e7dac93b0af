#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// The badge of the star who is voted for, 64 by 79.
class AnchorStarView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AnchorStarView, int, rankImg, 1)              // which of the four, each for three ranks
    SHOWS(AnchorStarView, QString, rankLabel)
    SHOWS(AnchorStarView, QString, iconImg)
    SHOWS(AnchorStarView, QString, nameLabel)
    SHOWS(AnchorStarView, QString, votesLabel)
public:
    using QObject::QObject;
    void reloadVotesLabel(int votes, int rank)
    {
        m_votes = votes;
        votesLabel = QString::number(m_votes);
        rankImg = rank >= 1 && rank <= 12 ? (rank + 2) / 3 : 1;
        rankLabel = QString::number(rank);
    }
    void addVote() { votesLabel = QString::number(++m_votes); }
    void takeVoteBack() { votesLabel = QString::number(--m_votes); }
signals:
    void addEmitterAnimationWithImg(const QString &name);
private:
    qint64 m_votes = 0;
};
