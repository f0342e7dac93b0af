#pragma once
#include "NetworkModel/ServiceCall.h"

class ChannelItem : public RestAutoMappingObject        // a tab of the home page
{
    Q_GADGET
    RECORD(ChannelItem, RestAutoMappingObject)
    VALUE(channelId)
    VALUE(channelName)
    VALUE(iconUrl)
    VALUE(hasMore)                                      // "lib": offers its media library; "record": to resume the last video
    VALUE(libId)
    VALUE(type)
    VALUE(isSubIcon)
    VALUE(subIconUrl)
    VALUE(isAllowEdit)                                  // 1: the viewer may move and hide it
public:
    bool operator==(const ChannelItem &other) const;    // the badge doesn't count; two that lack a text differ
    bool isEqual(const Archivable &other) const override;
};

class ChannelData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(ChannelData, RestAutoMappingObject)
    VALUE(versionCode)
    MANY(ChannelItem, lockedChannel)                    // the fixed ones; in the viewer's own list all that are shown, in order
    MANY(ChannelItem, normalChannel)                    // the others; in the viewer's own list the hidden ones
};

// The channels as the service sent them, and the viewer's own list of them.
class ChannelList : public JsonData
{
    Q_GADGET
    RECORD(ChannelList, JsonData)
    DATA_ONE(ChannelData)
    static OperationPtr buildOperation();

    // The viewer's own list. Every reader gets the same object and may change it; `saveManageChannelData` keeps the change.
    static std::shared_ptr<ChannelList> defaultChannelList();
    SafeArrayPtr lockedChannelData() const;             // never null
    SafeArrayPtr normalChannelData() const;

    // A list without channels is never stored: it would hide those that come later.
    static void saveChannelData(const std::shared_ptr<ChannelList> &received);
    static bool saveManageChannelData(const std::shared_ptr<ChannelList> &list);        // false: there was no room
    static std::shared_ptr<ChannelList> loadManageChannelData(const QString &path);     // null when missing or damaged
    static bool checkManageChannelData();               // whether the viewer's own list is stored
};

// Gives up the viewer's order when the service's list has a new version.
class ChannelListManage
{
public:
    static ChannelListManage &singleton();
    void manageChannelData();
    void applyDueUpdate();                              // the same, but writes nothing unless there is a new version now
private:
    bool update();
    bool m_isUpdated = false;                           // from the first update on
};
