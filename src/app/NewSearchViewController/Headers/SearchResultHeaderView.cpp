#include "NewSearchViewController/Headers/SearchResultHeaderView.h"
#include "platform/NotificationCenter.h"

void SearchResultStarInfoView::setStarInfoData(const SearchResultFamousInfo &star)
{
    const auto known = [](const QVariant &fact) { return text(fact).isEmpty() ? QStringLiteral("未知") : text(fact); };
    iconImageView = text(star.image);
    nameLabel = text(star.name);
    occupationLabel = QStringLiteral("职业:") + known(star.occupation);
    birthdayLabel = QStringLiteral("生日:") + known(star.birthday);
    areaLabel = QStringLiteral("星座:") + known(star.constellation);
}

void SearchResultStarInfoView::tapGestureAction() { NotificationCenter::post(QStringLiteral("StarInfoTouchNotification")); }

SearchResultHeaderView::SearchResultHeaderView(const std::shared_ptr<SearchResultFamous> &famous, const QVariantMap &corrDictionary,
                                               QObject *parent)
    : SearchRowView(parent)
{
    const bool isCorrected = !corrDictionary.isEmpty();
    if (isCorrected) {
        correction = QStringLiteral("已为您搜索“") + text(corrDictionary["corrValue"]) + QStringLiteral("”,仍搜索 ");
        orignValue = text(corrDictionary["orignValue"]);
    }
    height = 45;
    if (!famous)
        return;
    starInfoView = new SearchResultStarInfoView(this);
    if (const auto star = famous->info.get())
        starInfoView->setStarInfoData(*star);
    height = isCorrected ? 170 : 125;
    if (famous->tablist.all().isEmpty())
        return;
    height = isCorrected ? 390 : 355;
    starVideosView = new SearchResultStarVideosView(this);
    starVideosView->setTabs(famous->tablist.all());
    starVideosView->videoClickWithIndex = [this](int index, const std::shared_ptr<SearchResultItem> &video) {
        if (delegate)
            delegate->clickWithIndex(index, video);
    };
}

#include "moc_SearchResultHeaderView.cpp"
