#pragma once
#include "MainView/RecordSync.h"
#include "PlayRecords/LocalStores.h"

class ChannelList;
class CheckTicketConn;
class Filter;
class LoadingAD;
class ModuleConfig;
class RsaKeyConn;
class UserCheckUpdateConn;

// What the application asks the service for without being told to: once at its start, and the ticket whenever it
// becomes active or a call was refused for it. What it says of itself goes on to whoever needs it.
class BackgroundRequest
{
public:
    void start();
    void checkTicketState();

    RecordSyncOf<ZodeRIPlayRecords, UserSynchronize::buildPlayRecordSyncOperation> playRecords;
    RecordSyncOf<ZodeRIMyFavorites, UserSynchronize::buildFavoriteSyncOperation> favorites;

private:
    void askForModuleConfig();
    void reviewStateArrived(const UserCheckUpdateConn &reply);
    void reviewTicketArrived(const UserCheckUpdateConn &reply);
    Ask<UserCheckUpdateConn> m_reviewState, m_reviewTicket;
    Ask<ChannelList> m_channelList;
    Ask<LoadingAD> m_loadingAD;
    Ask<Filter> m_filter;
    Ask<RsaKeyConn> m_rsaKey;
    Ask<ModuleConfig> m_moduleConfig;
    Ask<CheckTicketConn> m_ticketState;
};
