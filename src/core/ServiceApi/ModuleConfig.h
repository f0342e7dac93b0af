#pragma once
#include "NetworkModel/ServiceCall.h"

// What the service switches on, off and tunes at the start of the application.
// An absent switch reads as off, an absent number as 0.

class ModuleConfigItemData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(ModuleConfigItemData, PhoneRestAutoMappingObject)
    VALUE(model)
    VALUE(version)
    VALUE(url)
    VALUE(md5)
};

class YFConfigData : public PhoneRestAutoMappingObject         // peer-to-peer acceleration
{
    Q_GADGET
    RECORD(YFConfigData, PhoneRestAutoMappingObject)
    VALUE(status)                                       // downloads over it
    VALUE(detail)
    VALUE(proxystatus)                                  // playback through its local proxy
    VALUE(proxydetails)
    VALUE(uploadstatus)                                 // may upload to peers, on Wi-Fi
    VALUE(yfp2pofflineopen)
public:
    static OperationPtr buildYFStatusOperation();       // asks for the whole ModuleConfig
};

class FeedBackConfig : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(FeedBackConfig, PhoneRestAutoMappingObject)
    VALUE(switcher)                                     // log files are written and uploaded
    VALUE(maxLogFileSize)                               // bytes
    VALUE(minFeedbackRetryInteval)                      // minutes
    VALUE(maxFeedbackRetryTimes)
};

class CDNConfig : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(CDNConfig, PhoneRestAutoMappingObject)
    VALUE(timeout)                                      // seconds
    VALUE(playertimeout)
};

class UserSignConfig : public PhoneRestAutoMappingObject       // who has to type a captcha
{
    Q_GADGET
    RECORD(UserSignConfig, PhoneRestAutoMappingObject)
    VALUE(isRegisterCaptcha)
    VALUE(isLoginCaptcha)
    VALUE(isMobileLoginCaptcha)
};

class NetSniffer : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(NetSniffer, PhoneRestAutoMappingObject)
    VALUE(switcher)
    VALUE(url)
    VALUE(keyword)                                      // what the answer of `url` must contain
};

class WPDetail : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(WPDetail, PhoneRestAutoMappingObject)
    VALUE(title)
};

class DLNAConfig : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(DLNAConfig, PhoneRestAutoMappingObject)
    VALUE(status)
};

class ADModuleConfig : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(ADModuleConfig, PhoneRestAutoMappingObject)
    VALUE(videoPPStatus)                                // the interactive-video overlay
    VALUE(isADCache)
};

class StatisticsModuleConfig : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(StatisticsModuleConfig, PhoneRestAutoMappingObject)
    VALUE(batch)
    VALUE(maxRecordCount)
    VALUE(enableApiDurationRecord)
};

class IPv6Config : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(IPv6Config, PhoneRestAutoMappingObject)
    VALUE(vodPlayer)
    VALUE(downloader)
};

class APSwitcher : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(APSwitcher, PhoneRestAutoMappingObject)
    VALUE(sync)
    VALUE(record)
    VALUE(match)
};

class APApplyType : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(APApplyType, PhoneRestAutoMappingObject)
    VALUE(rootId)
    VALUE(policy)
    VALUE(scope)
};

class APConfig : public PhoneRestAutoMappingObject             // the choice of the next episode
{
    Q_GADGET
    RECORD(APConfig, PhoneRestAutoMappingObject)
    VALUE(status)
    VALUE(completeThreshold)                            // the part of a video that counts as all of it
    VALUE(maxCount)                                     // play records kept
    VALUE(clearInterval)                                // days
    ONE(APSwitcher, switcher)
    MANY(APApplyType, applyTypes)
};

class ModuleConfigData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(ModuleConfigData, PhoneRestAutoMappingObject)
    VALUE(interval)
    VALUE(forceUpdate)
    MANY(ModuleConfigItemData, models)
    ONE(YFConfigData, p2pDetails)
    ONE(FeedBackConfig, feedBackConfig)
    ONE(CDNConfig, cdnConfig)
    ONE(UserSignConfig, userSignConfig)
    ONE(NetSniffer, netSniffer)
    ONE(WPDetail, wpDetail)
    ONE(DLNAConfig, dlnaConfig)
    ONE(ADModuleConfig, adConfig)
    ONE(StatisticsModuleConfig, statisticsConfig)
    RECORD_FIELD(One<::IPv6Config>, IPv6Config, "IPv6Config")
    ONE(APConfig, anthologyPolicy)
public:
    static void map(RestObjectMapping &table);
};

class ModuleConfig : public JsonData
{
    Q_GADGET
    RECORD(ModuleConfig, JsonData)
    DATA_ONE(ModuleConfigData)
};

// Asks for the configuration of given modules: names and versions in turn. What isn't a text is left out,
// so is a last name without a version. None when the first is absent.
OperationPtr buildModuleConfigOperation(const QVariantList &moduleNamesAndVersions);
OperationPtr buildModuleConfigOperation(const QString &moduleName, const QString &moduleVersion);
