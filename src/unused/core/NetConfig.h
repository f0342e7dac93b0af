#pragma once
#include "NetworkModel/ServiceCall.h"
#include <atomic>

class P2PDetailsModel : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(P2PDetailsModel, PhoneRestAutoMappingObject)
    VALUE(status)
    VALUE(ditail)                                       // spelled so by the service
    VALUE(proxystatus)
    VALUE(proxydetails)
    VALUE(uploadstatus)
};

class NetConfigModel : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(NetConfigModel, PhoneRestAutoMappingObject)
    ONE(P2PDetailsModel, p2pDetails)
};

class NetConfigOperation : public JsonData
{
    Q_GADGET
    RECORD(NetConfigOperation, JsonData)
    DATA_ONE(NetConfigModel)
    static OperationPtr GetNetConfig();
};

// The older peer-to-peer switch: one for this run, and its stored copy.
class NetConfig
{
public:
    static NetConfig &shareInstance();
    bool P2PSwitch() const { return m_switch; }
    void setP2PSwitch(bool on) { m_switch = on; }       // this run only
    void loadP2PSwitch();                               // from the stored copy
    void writeP2PSwtich(bool on);                       // the stored copy only
    static void loadNetConfig(const std::shared_ptr<const P2PDetailsModel> &details);  // both: on when it has a status at all
private:
    NetConfig() { loadP2PSwitch(); }
    std::atomic<bool> m_switch = false;
};
