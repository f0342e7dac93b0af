/*
 * Keeps a card's displayed values beside the record they come from, and passes taps and loaded
 * pictures to a weakly held delegate. The delegate's empty defaults let a page override just what
 * it needs.
 */
#pragma once
#include "ServiceApi/Template.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

class TrumpCardView;

class TrumpCardDelegate : public Delegate
{
public:
    virtual void faviroteAction(TrumpCardView *, bool /*isFavorite*/) {}
    virtual void admireAction(TrumpCardView *) {}
    virtual void touchAction(TrumpCardView *) {}
    virtual void pictureDidLoad(TrumpCardView *) {}
};

// A featured programme: its picture and words, to like, to keep and to open.
class TrumpCardView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TrumpCardView, QString, backgroundImg)
    SHOWS(TrumpCardView, QString, iconImage)
    SHOWS(TrumpCardView, QString, videoName)
    SHOWS(TrumpCardView, QString, videoDesc)
    SHOWS(TrumpCardView, QString, videoAdmireCount)
    SHOWS(TrumpCardView, bool, isVideo)
    SHOWS(TrumpCardView, bool, isAreadyAdmire)
    SHOWS(TrumpCardView, bool, isFavoriteShown)
public:
    using QObject::QObject;
    Weak<TrumpCardDelegate> trumpDelegate;
    // Starts as an empty record, so that the actions have something to read before
    // setContentWithData has run. It is read without a null check.
    std::shared_ptr<TrumpChannelData> trumpChannelData = std::make_shared<TrumpChannelData>();
    // Whether the picture at backgroundImg has loaded; until then the page leaves its background
    // as it is.
    bool isImgComplete = false;

    void setContentWithData(const std::shared_ptr<TrumpChannelData> &entry, bool isAdmired);
    bool isReadyFavorite() const;
    Q_INVOKABLE void favoriteAction();
    Q_INVOKABLE void admireAction();
    Q_INVOKABLE void backgroundBtnAction();
    Q_INVOKABLE void pictureDidLoad();
signals:
    void bounceFavorite();
    void bounceAdmire();
};
