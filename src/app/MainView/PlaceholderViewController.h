#pragma once
#include "UIHelpper/BaseViewController.h"

// An honest empty page: its name, and the way on and back.
class PlaceholderViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PlaceholderViewController, QString, title)
    SHOWS(PlaceholderViewController, int, depth)
public:
    using BaseViewController::BaseViewController;
    explicit PlaceholderViewController(const QString &title, QObject *parent = nullptr);
    void viewWillAppear(bool animated) override;
    Q_INVOKABLE void nextClicked();
    Q_INVOKABLE void backClicked();
};
