#include "ServiceApi/UserInfoData.h"

void VipInfo::map(RestObjectMapping &table)
{
    table.mapOneKeysToProperties({{QStringLiteral("VipDescUrl"), QStringLiteral("vipDescUrl")},
                                  {QStringLiteral("VipDescImg"), QStringLiteral("vipDescImg")}});
}

static QVariantMap presentOrEmpty(const DynamicCodingJsonData &record, const QStringList &names)
{
    QVariantMap all;
    for (const QString &name : names) {
        const QVariant value = record.value(name);
        all.insert(name, isPresent(value) ? value : QString());
    }
    return all;
}

QVariantMap VipInfo::getVipInfoDic() const { return presentOrEmpty(*this, properties()); }

QVariantMap UserInfoData::getUserInfoDic() const
{
    if (!isPresent(ticket))
        return {};
    QVariantMap all = presentOrEmpty(*this, {"uid", "uuid", "nickname", "ticket", "avatar", "gender", "birthday", "isVip",
                                             "vipExpiretime", "isRenew", "isValidated"});
    if (vipInfo)
        all.insert(QStringLiteral("vipInfo"), vipInfo->getVipInfoDic());
    return all;
}
