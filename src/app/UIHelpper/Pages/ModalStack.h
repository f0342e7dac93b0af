#pragma once
#include "UIHelpper/Pages/PageStack.h"

// What the phone's screen shows: the application's first page and the pages presented over it, which come from below.
class ModalStack : public PageStack
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ModalStack, int, interfaceOrientation, 1)     // how the pages stand; the window turns with it
public:
    explicit ModalStack(QObject *parent = nullptr);
    explicit ModalStack(BaseViewController *rootViewController, QObject *parent = nullptr);
    BaseViewController *rootViewController() const { return viewControllers().value(0); }

    void present(BaseViewController *page, bool animated, std::function<void()> completion);
    void dismiss(BaseViewController *page, bool animated, std::function<void()> completion);
    BaseViewController *presentedAround(const BaseViewController *page) const;       // the page of the stack it lies in
    BaseViewController *neighbour(const BaseViewController *page, int step) const;   // above 1, below -1
    void attemptRotationToDeviceOrientation();          // after a page has changed its mind about turning
    void turnToSupported();                             // if the page in front can't stand as the pages do

protected:
    bool covers(const BaseViewController *page) const override { return page->modalPresentationStyle != OverCurrentContext; }
    bool arrivesFirst() const override { return true; }
    Place outside() const override { return Below; }
    Place covered() const override { return InPlace; }
};
