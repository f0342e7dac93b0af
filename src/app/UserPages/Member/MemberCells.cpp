/*
 * Copies service records into the properties that QML shows for rows and posters. The page fills a
 * cell through its setter and may call it again with newer data.
 */
#include "UserPages/Member/MemberCells.h"

void MemberCenterCell::setCellData(const QString &icon, const QString &title, const QString &detail)
{
    cellImageView = icon;
    titleLabel = title;
    detailLabel = detail;
}

void VIPThreeVerticalCell::setContent(const QList<Film> &datas, std::function<void(const Film &)> tapBlock)
{
    // At most three films are kept, and a tap's index looks them up, so the posters and m_datas
    // must keep the same order.
    m_datas = datas.mid(0, 3);
    m_tapBlock = std::move(tapBlock);
    QVariantList items;
    for (const Film &film : m_datas)
        items << QVariantMap{{"name", text(film->name).isEmpty() ? QString() : "  " + text(film->name)}, {"image", text(film->image)}};
    films = items;
}

void VIPInfoListCell::setCellWithData(const ListDetailData &data, Type type)
{
    mainTitleLabel = type == Ticket ? "观影券" : text(data.mainTitle);
    subTitleLabel = (type == Ticket ? "" : "订单号:") + text(data.subTitle);
    timeLabel = (type == Ticket ? "有效期至" : "") + text(data.time);
    // Status 1 is the one value that leaves a ticket unmarked; an order is never marked.
    hasStatusImage = type == Ticket && integer(data.status) != 1;
}

#include "moc_MemberCells.cpp"
