#pragma once
#include "BrowsingPages/TemplateTableViewController.h"

// The page of one topic. Where its first section is a share section, that names the page and says what is shared of it.
class TemplateSubViewController : public TemplateTableViewController
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit TemplateSubViewController(QObject *parent = nullptr) : TemplateSubViewController({}, {}, 0, parent) {}
    TemplateSubViewController(const QVariant &libId, const QString &title, qint64 subjectId, QObject *parent = nullptr);
    void shareButtonAction();

    void viewDidLoad() override;
    void viewWillAppear(bool animated) override;
    void viewWillDisappear(bool animated) override;

protected:
    OperationPtr buildOperation() override;
    TemplateJump &jump() override { return m_jump; }
    void refreshComplete(const std::shared_ptr<Template> &reply) override;

private:
    Card shareCard() const;                             // null without a share section
    void insertRightShareButton();

    const QString m_title;
    const qint64 m_subjectId;
    TemplateJump m_jump;
};
