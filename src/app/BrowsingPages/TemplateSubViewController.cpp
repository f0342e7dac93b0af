#include "BrowsingPages/TemplateSubViewController.h"
#include "MainView/SubPage.h"
#include "WebPages/Share/ShareWebViewController.h"

TemplateSubViewController::TemplateSubViewController(const QVariant &libId, const QString &title, qint64 subjectId, QObject *parent)
    : TemplateTableViewController(parent), m_title(title), m_subjectId(subjectId), m_jump(this, libId)
{
    m_jump.setSources(2, QString::number(subjectId));
}

void TemplateSubViewController::viewDidLoad()
{
    TemplateTableViewController::viewDidLoad();
    SubPage::viewDidLoad(this, m_title);
}

void TemplateSubViewController::viewWillAppear(bool) { SubPage::viewWillAppear(); }
void TemplateSubViewController::viewWillDisappear(bool) { SubPage::viewWillDisappear(this); }

OperationPtr TemplateSubViewController::buildOperation() { return Template::buildSubOperation(m_subjectId); }

Card TemplateSubViewController::shareCard() const
{
    const auto section = sections().value(0);
    return section && text(section->type) == QLatin1String("wxShare") ? section->templateData.all().value(0) : nullptr;
}

void TemplateSubViewController::refreshComplete(const std::shared_ptr<Template> &reply)
{
    TemplateTableViewController::refreshComplete(reply);
    const Card card = shareCard();
    const bool hasName = card && !text(card->name).isEmpty();
    if (hasName)
        setNavigationBarTitle(oneLine(card->name));
    if (hasName && !text(card->picUrl).isEmpty() && !text(card->webUrl).isEmpty())
        insertRightShareButton();
    else
        navigationBar->rightButton->isHidden = true;
}

void TemplateSubViewController::insertRightShareButton()
{
    setRightButtonImage(QStringLiteral("web-more"), {}, [this] { shareButtonAction(); });
}

void TemplateSubViewController::shareButtonAction()
{
    const Card card = shareCard();
    if (!card)
        return;
    navigationBar->rightButton->isEnabled = false;
    auto *sheet = new ShareWebViewController(ShareWebViewController::BothRows, text(card->name), text(card->picUrl),
                                             text(card->webUrl), [this](bool reload) {
        navigationBar->rightButton->isEnabled = true;
        if (reload)
            startOperation();
    });
    sheet->showOver(this);
}

#include "moc_TemplateSubViewController.cpp"
