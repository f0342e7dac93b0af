#include "ServiceApi/ChannelList.h"
#include "NetworkModel/JsonDataCache.h"
#include "ServiceApi/BuiltInReply.h"
#include "platform/Folders.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"
#include <QFile>

using Channels = QList<std::shared_ptr<ChannelItem>>;
static const QString channelListKey = QStringLiteral("channellist.json");
static const QString builtInChannels = QStringLiteral("ChannelDefaultData");
static std::mutex managedLock, fileLock;
static std::shared_ptr<ChannelList> managed;

bool ChannelItem::operator==(const ChannelItem &other) const
{
    const auto sameText = [](const QVariant &one, const QVariant &two) { return isPresent(one) && isPresent(two) && text(one) == text(two); };
    return this == &other
        || (integer(channelId) == integer(other.channelId) && integer(isAllowEdit) == integer(other.isAllowEdit)
            && integer(libId) == integer(other.libId) && sameText(channelName, other.channelName) && sameText(iconUrl, other.iconUrl)
            && sameText(hasMore, other.hasMore) && sameText(type, other.type));
}

bool ChannelItem::isEqual(const Archivable &other) const
{
    const auto *channel = dynamic_cast<const ChannelItem *>(&other);
    return channel && *this == *channel;
}

OperationPtr ChannelList::buildOperation()
{
    return serviceCall<ChannelList>(QStringLiteral("channel.getList"), {}, ReplyCache::On);
}

static SafeArrayPtr arrayOf(const Many<ChannelItem> &channels)
{
    const SafeArrayPtr array = channels.array();
    return array ? array : std::make_shared<YRSafeMutableArray>();
}

SafeArrayPtr ChannelList::lockedChannelData() const { return arrayOf(dataRecord() ? dataRecord()->lockedChannel : Many<ChannelItem>()); }
SafeArrayPtr ChannelList::normalChannelData() const { return arrayOf(dataRecord() ? dataRecord()->normalChannel : Many<ChannelItem>()); }

static bool hasChannels(const std::shared_ptr<ChannelList> &list)
{
    return list && list->lockedChannelData()->count() + list->normalChannelData()->count() > 0;
}

// All channels in one list, the fixed ones first.
static void flatten(ChannelData &channels)
{
    Channels all = channels.lockedChannel.all();
    for (const auto &item : channels.normalChannel.all()) {
        item->isAllowEdit = 1;
        all << item;
    }
    channels.lockedChannel = all;
    channels.normalChannel = Channels();
}

static QString managedPath() { return Folders::documents() + QStringLiteral("/ManangeChannel.json"); }

static bool writeManaged(const QByteArray &archive)
{
    const bool isWritten = Archive::writeFile(managedPath(), archive);
    if (isWritten)
        Folders::excludeFromBackup(managedPath());
    return isWritten;
}

void ChannelList::saveChannelData(const std::shared_ptr<ChannelList> &received)
{
    if (hasChannels(received))
        JsonDataCache::singleton().saveData(objectOf(received), channelListKey);
}

bool ChannelList::saveManageChannelData(const std::shared_ptr<ChannelList> &list)
{
    const auto archive = hasChannels(list) ? Archive::bytes(objectOf(list)) : std::nullopt;
    if (!archive)
        return false;
    std::lock_guard guard(fileLock);
    return writeManaged(*archive);
}

std::shared_ptr<ChannelList> ChannelList::loadManageChannelData(const QString &path)
{
    return record<ChannelList>(Archive::readOrSetAside(path));
}

bool ChannelList::checkManageChannelData() { return QFile::exists(managedPath()); }

static std::shared_ptr<ChannelList> lastReceived()
{
    return record<ChannelList>(JsonDataCache::singleton().loadFromDiskWithKey(channelListKey));
}

// The first start doesn't wait for the disk; whatever the viewer saves meanwhile stays.
static void storeFirst(const std::shared_ptr<ChannelList> &list)
{
    const auto archive = Archive::bytes(objectOf(list));
    if (archive)
        onGlobalQueue([archive] {
            std::lock_guard guard(fileLock);
            if (!ChannelList::checkManageChannelData())
                writeManaged(*archive);
        });
}

std::shared_ptr<ChannelList> ChannelList::defaultChannelList()
{
    std::lock_guard guard(managedLock);
    if (managed)
        return managed;
    auto list = loadManageChannelData(managedPath());
    if (!hasChannels(list)) {
        list = lastReceived();
        const bool isBuiltIn = !hasChannels(list);
        if (isBuiltIn) {
            list = builtInReply<ChannelList>(builtInChannels);
            if (!hasChannels(list))
                return list;                            // not kept, so that the service's list can follow
            saveChannelData(list);
        }
        flatten(*list->dataRecord());
        if (isBuiltIn)
            storeFirst(list);
    }
    return managed = list;
}

ChannelListManage &ChannelListManage::singleton()
{
    static ChannelListManage shared;
    return shared;
}

bool ChannelListManage::update()
{
    const auto list = ChannelList::defaultChannelList(), received = lastReceived();
    if (!hasChannels(list) || !hasChannels(received))
        return false;
    const auto own = list->dataRecord(), sent = received->dataRecord();
    const QString version = text(sent->versionCode);
    if (!isPresent(own->versionCode) || version.isEmpty() || text(own->versionCode) == version)
        return false;
    flatten(*sent);
    // What the viewer hid before the service's first list came stays hidden.
    const auto builtIn = builtInReply<ChannelList>(builtInChannels)->dataRecord();
    const auto hiddenBefore = builtIn && text(builtIn->versionCode) == text(own->versionCode) ? own->normalChannel.all() : Channels();
    const auto isHidden = [&](const std::shared_ptr<ChannelItem> &channel) {
        return flag(channel->isAllowEdit) && std::ranges::any_of(hiddenBefore, [&](const auto &hidden) {
            return integer(hidden->channelId) == integer(channel->channelId);
        });
    };
    Channels shown = sent->lockedChannel.all(), hidden;
    std::ranges::copy_if(shown, std::back_inserter(hidden), isHidden);
    shown.removeIf(isHidden);
    own->lockedChannel = shown;
    own->normalChannel = hidden;
    own->versionCode = sent->versionCode;
    return m_isUpdated = true;
}

void ChannelListManage::applyDueUpdate()
{
    if (update())
        manageChannelData();
}

void ChannelListManage::manageChannelData()
{
    update();
    if (!m_isUpdated)
        return;
    UserDefaults::set(QStringLiteral("ChannelIsNeedUpdate"), true);
    UserDefaults::synchronize();
    ChannelList::saveManageChannelData(ChannelList::defaultChannelList());
}
