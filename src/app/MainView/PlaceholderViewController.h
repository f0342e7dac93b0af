#pragma once
#include "UIHelpper/Pages/BaseViewController.h"

// An honest empty page: its name, what was asked of it, and the way back.
class PlaceholderViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PlaceholderViewController, QString, title)
    SHOWS(PlaceholderViewController, QString, detail)
    SHOWS(PlaceholderViewController, QStringList, choices)
public:
    using BaseViewController::BaseViewController;
    explicit PlaceholderViewController(const QString &title, const QString &detail = {}, QObject *parent = nullptr);
    std::function<void()> leave;                        // none: back to the page before, if there is one
    std::function<void(int choice)> choose;
    Q_INVOKABLE void clickChoice(int choice) { if (choose) choose(choice); }
    void viewDidLoad() override;
};
