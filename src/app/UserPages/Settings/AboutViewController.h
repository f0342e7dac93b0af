#pragma once
#include "UserPages/UserSubPage.h"

// The version and whom to write to. A long press on the icon changes between the service and its test twin.
class AboutViewController : public UserSubPage
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AboutViewController, QString, versionLabel)
    SHOWS(AboutViewController, QStringList, itemArray)
public:
    using UserSubPage::UserSubPage;
    bool shouldAutorotate() const override { return false; }
    void viewDidLoad() override;
    Q_INVOKABLE void copy(int row);                     // the contact without its label
    Q_INVOKABLE void longGestureAction();
};
