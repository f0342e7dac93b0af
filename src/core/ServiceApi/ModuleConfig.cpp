/*
 * Builds the requests for the service's module configuration and maps its reply. Device,
 * application and user details are gathered with the list of wanted modules into one JSON text,
 * sent as the single parameter "args". One builder asks for a fixed module through freshCall, the
 * other takes a list of names and versions and posts to its path directly. Both have their answer
 * read as a ModuleConfig.
 */
#include "ServiceApi/ModuleConfig.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"
#include "platform/Bundle.h"
#include "platform/Device.h"
#include "platform/Log.h"
#include <QJsonDocument>

void ModuleConfigData::map(RestObjectMapping &table)
{
    // The first text is the key in the reply, the second the property it fills. Only sections
    // whose two names differ are listed.
    table.connectOne<FeedBackConfig>(QStringLiteral("feedback"), QStringLiteral("feedBackConfig"));
    table.connectOne<CDNConfig>(QStringLiteral("cdn"), QStringLiteral("cdnConfig"));
    table.connectOne<UserSignConfig>(QStringLiteral("userSign"), QStringLiteral("userSignConfig"));
    table.connectOne<DLNAConfig>(QStringLiteral("dlna"), QStringLiteral("dlnaConfig"));
    table.connectOne<ADModuleConfig>(QStringLiteral("adModule"), QStringLiteral("adConfig"));
    table.connectOne<StatisticsModuleConfig>(QStringLiteral("statistics"), QStringLiteral("statisticsConfig"));
    // The leading :: is needed because ModuleConfigData has a member of the same name, which would
    // hide the type in here.
    table.connectOne<::IPv6Config>(QStringLiteral("ipv6"), QStringLiteral("IPv6Config"));
    table.connectOne<APConfig>(QStringLiteral("AnthologyPolicy"), QStringLiteral("anthologyPolicy"));
}

static QVariantMap module(const QString &name, const QString &version)
{
    return {{QStringLiteral("model"), name}, {QStringLiteral("version"), version}};
}

// Everything the request tells, as one JSON text.
static QString jsonText(const QVariantMap &object)
{
    return QString::fromUtf8(QJsonDocument::fromVariant(object).toJson(QJsonDocument::Indented));
}

// The user's id and ticket are read when the operation is built, so one built before a sign-in
// still carries the earlier state.
static QVariantMap arguments(const QVariantList &models)
{
    // Without a uid the request still has "userId", as the number 0.
    const QVariant uid = UserInfoAccesser::getUserInfo()->uid;
    return {{QStringLiteral("device"), Device::model()},
            {QStringLiteral("appVersion"), Bundle::shortVersion()},
            {QStringLiteral("osVersion"), Device::systemVersionText()},
            {QStringLiteral("ticket"), UserInfoAccesser::getUserTicket()},
            {QStringLiteral("mac"), Device::installationId()},
            {QStringLiteral("osType"), QStringLiteral("ios")},
            {QStringLiteral("models"), models},
            {QStringLiteral("channel"), QStringLiteral("AppStore")},
            {QStringLiteral("versionCode"), 0},
            {QStringLiteral("userId"), isPresent(uid) ? uid : 0}};
}

OperationPtr YFConfigData::buildYFStatusOperation()
{
    const QVariantMap params{{QStringLiteral("args"), jsonText(arguments({module(QStringLiteral("p2p"), QStringLiteral("1"))}))}};
    return freshCall<ModuleConfig>("mobile.getConfig", params);
}

OperationPtr buildModuleConfigOperation(const QVariantList &moduleNamesAndVersions)
{
    // Callers have to expect a null operation here.
    if (moduleNamesAndVersions.isEmpty() || !isPresent(moduleNamesAndVersions.first()))
        return nullptr;
    QStringList texts;
    // An absent value ends the list, while one that isn't a text is skipped: "a", "1", absent,
    // "b", "2" leaves just "a" and "1". Pairs are formed only afterwards, from the texts that
    // remain.
    for (const QVariant &given : moduleNamesAndVersions) {
        if (!isPresent(given))
            break;
        if (given.typeId() == QMetaType::QString)
            texts << given.toString();
    }
    Log::console(QStringLiteral("names and vers:") + texts.join(u','));
    QVariantList models;
    // Stopping at i + 1 drops a last name without a version: three texts give one model. A single
    // text gives none, and the request then goes out with an empty list.
    for (qsizetype i = 0; i + 1 < texts.size(); i += 2)
        models << module(texts[i], texts[i + 1]);
    Log::console(QStringLiteral("models :") + QString::fromUtf8(QJsonDocument::fromVariant(models).toJson(QJsonDocument::Compact)));

    const QVariantMap all = arguments(models);
    // The ticket is removed from a copy, which keeps it out of the console while the request still
    // sends it.
    QVariantMap printed = all;
    printed.remove(QStringLiteral("ticket"));
    Log::console(QStringLiteral("get config params:") + jsonText(printed));
    return ZoderiJsonHttpOperation::buildOperation(QStringLiteral("POST"), QStringLiteral("mobile/getConfig"),
                                                   {{QStringLiteral("args"), jsonText(all)}}, &ModuleConfig::restObjectMapping());
}

OperationPtr buildModuleConfigOperation(const QString &moduleName, const QString &moduleVersion)
{
    return buildModuleConfigOperation(QVariantList{moduleName, moduleVersion});
}
