#pragma once
#include "ServiceApi/Purchase.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// The banner above the member centre's rows.
class IAPHeaderView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(IAPHeaderView, QString, pic)
public:
    using QObject::QObject;
    void setContent(const QString &url) { if (!url.isEmpty()) pic = url; }
};

// A row of the member centre.
class MemberCenterCell : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(MemberCenterCell, QString, cellImageView)
    SHOWS(MemberCenterCell, QString, titleLabel)
    SHOWS(MemberCenterCell, QString, detailLabel)
    SHOWS(MemberCenterCell, bool, isHidden)             // the button to become a member takes its place
public:
    using QObject::QObject;
    void setCellData(const QString &icon, const QString &title, const QString &detail);
    std::function<void()> tapped;
    Q_INVOKABLE void click() { if (tapped) tapped(); }
};

// Up to three posters in a row.
class VIPThreeVerticalCell : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(VIPThreeVerticalCell, QVariantList, films)
public:
    using QObject::QObject;
    using Film = std::shared_ptr<VideoDetailData>;
    void setContent(const QList<Film> &datas, std::function<void(const Film &)> tapBlock);
    Q_INVOKABLE void onButtonClick(int tag) { if (const Film film = m_datas.value(tag)) m_tapBlock(film); }
private:
    QList<Film> m_datas;
    std::function<void(const Film &)> m_tapBlock;
};

// A film ticket or an order.
class VIPInfoListCell : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(VIPInfoListCell, QString, mainTitleLabel)
    SHOWS(VIPInfoListCell, QString, subTitleLabel)
    SHOWS(VIPInfoListCell, QString, timeLabel)
    SHOWS(VIPInfoListCell, bool, hasStatusImage)        // a ticket that is of no use any more
public:
    using QObject::QObject;
    enum Type { Order = 0, Ticket = 1 };
    void setCellWithData(const ListDetailData &data, Type type);
};
