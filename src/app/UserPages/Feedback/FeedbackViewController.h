#pragma once
#include "NetworkModel/Ask.h"
#include "UIHelpper/Input/TextInputField.h"
#include "UserPages/UserSubPage.h"

// A message to the service, with a way to answer it.
class FeedbackViewController : public UserSubPage
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputArea, feedbackTextView)
    OWNS(TextInputField, mobileTextField)
public:
    using UserSubPage::UserSubPage;
    void viewDidLoad() override;
    Q_INVOKABLE void commitFeedback();
    Q_INVOKABLE void resignAll() { TextInputField::endEditing(); }
private:
    bool checkInput();
    Ask<JsonData> feedbackOperation;
};
