/*
 * Sets up the page's bar and field and hands the entered name to the caller. The right button and
 * the return key both end in finishEditNickName; the close button leaves without calling back.
 */
#include "UserPages/Profile/EditNickNameViewController.h"

void EditNickNameViewController::viewDidLoad()
{
    insertCustomNavigationBar();
    setNavigationBarTitle("修改昵称");
    setCloseButton([this] { dismissViewController(); });
    setRightButton("完成", {}, [this] { finishEditNickName(); });
    nickNameField->placeholder = "昵称";
    connect(nickNameField, &TextInputField::returnPressed, this, &EditNickNameViewController::finishEditNickName);
}

void EditNickNameViewController::finishEditNickName()
{
    TextInputField::endEditing();
    if (EditNickNameBlock)
        EditNickNameBlock(nickNameField->text);
    dismissViewController();
}
