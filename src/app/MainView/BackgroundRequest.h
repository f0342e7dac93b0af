#pragma once
#include "MainView/RecordSync.h"
#include "PlayRecords/LocalStores.h"

// What the application asks the service for without being told to: once at its start, and the ticket whenever it
// becomes active. What it says of itself goes on to whoever needs it.
class BackgroundRequest : public JsonHttpOperationDelegate
{
public:
    void start();
    void checkTicketState();

    RecordSyncOf<ZodeRIPlayRecords, UserSynchronize::buildPlayRecordSyncOperation> playRecords;
    RecordSyncOf<ZodeRIMyFavorites, UserSynchronize::buildFavoriteSyncOperation> favorites;

    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object,
                               const Error &error) override;
private:
    void reviewStateArrived(const QVariant &reply);
    void reviewTicketArrived(const QVariant &reply);
    void ticketStateArrived(const QVariant &reply);
    void moduleConfigArrived(const QVariant &reply);
    RequestSlot m_reviewState, m_reviewTicket, m_channelList, m_loadingAD, m_filter, m_rsaKey, m_moduleConfig, m_ticketState;
    QString m_checkedTicket;
};
