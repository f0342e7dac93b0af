#pragma once
#include "BrowsingPages/AceCards/TrumpBackgroundView.h"
#include "BrowsingPages/AceCards/TrumpCardView.h"
#include "NetworkModel/Ask.h"
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Widgets/CustomPageControl.h"
#include <QHash>

// The tab of featured programmes: one card at a time, endlessly, over its own blurred picture.
class TrumpViewController : public BaseViewController, private TrumpCardDelegate
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *ring READ ring CONSTANT)
    OWNS(TrumpBackgroundView, backgroundView)
    OWNS(CustomPageControl, pageControl)
    SHOWS(TrumpViewController, QString, title)
    SHOWS(TrumpViewController, bool, isLoading)
    SHOWS(TrumpViewController, bool, isLoadFailed)      // the last time
public:
    using BaseViewController::BaseViewController;
    QAbstractItemModel *ring() { return &m_ring; }
    const QList<TrumpCardView *> &cards() const { return m_cards; }

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;
    Q_INVOKABLE void scrollViewDidEndDecelerating(int place);   // in the ring
    Q_INVOKABLE void shareAction();
    Q_INVOKABLE void startOperation();
signals:
    void scrollToCurrentPage();
    void turn(int way);

private:
    void operationComplete(const QList<std::shared_ptr<TrumpChannelData>> &entries);
    void delayChangeBackgroundImg();
    TrumpCardView *currentCard() const { return m_cards.value(pageControl->currentPage); }

    void faviroteAction(TrumpCardView *card, bool isFavorite) override;
    void admireAction(TrumpCardView *card) override;
    void takeBackAdmire(qint64 videoId);
    void touchAction(TrumpCardView *card) override;
    void pictureDidLoad(TrumpCardView *card) override;

    Ask<TrumpChannelList> m_trumpOperation;
    QList<TrumpCardView *> m_cards;
    ViewList m_ring{this};                              // two cards stand in it twice, so that each has two neighbours
    QHash<qint64, qint64> m_admired;                    // by video: the counts with the viewer's own like, which may not be counted yet
};
