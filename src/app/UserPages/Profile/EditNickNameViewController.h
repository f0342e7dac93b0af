/*
 * Declares a page with one text field that starts with the caller's name and gives the edited one
 * back through a callback.
 */
#pragma once
#include "UIHelpper/Input/TextInputField.h"
#include "UIHelpper/Pages/PhoneCategoryViewController.h"

// Takes any nickname; the profile checks it when it saves.
class EditNickNameViewController : public PhoneCategoryViewController
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputField, nickNameField)
public:
    using PhoneCategoryViewController::PhoneCategoryViewController;
    // To be set before the page appears, for each appearance writes it over the field's text.
    QString nickname;
    // May be left unset; otherwise it gets the text as it is, even empty, before the page goes.
    std::function<void(const QString &nickname)> EditNickNameBlock;
    void viewDidLoad() override;
    void viewWillAppear(bool) override { nickNameField->text = nickname; }
    void viewDidAppear(bool) override { nickNameField->becomeFirstResponder(); }
    void viewWillDisappear(bool) override { nickNameField->resignFirstResponder(); }
    void finishEditNickName();
};
