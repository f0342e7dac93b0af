#pragma once
#include "ServiceApi/ChannelList.h"
#include "ServiceApi/Template.h"
#include <functional>
#include <optional>

class BaseViewController;

// Where a tap on a card leads. As it is made, it is the rule of a topic's page; another page states what it does otherwise:
//     jump.appliesAnthologyPolicy = false;
//     jump.unknownType = &TemplateJump::jumpToUpdatePage;
//     jump.targets["concertliveplayer"] = [](TemplateJump &, const TemplateJump::Card &card) { ... };
class TemplateJump
{
public:
    using Card = std::shared_ptr<TemplateData>;
    using Operation = std::function<void(TemplateJump &jump, const Card &card)>;       // none: nothing happens

    // Pages are pushed onto `page`'s stack, without a page onto the selected tab's. `libId` is the page's media library:
    // topics get it, and cards that name none open it. Without one, every card brings its own.
    explicit TemplateJump(BaseViewController *page, const std::optional<QVariant> &libId = {});
    virtual ~TemplateJump() = default;
    virtual void jumpHandle(const Card &card);

    QHash<QString, Operation> targets;                  // by `jumpType` in lower case
    QString missingType = QStringLiteral("concertliveplayer");      // what a card without a type counts as
    Operation unknownType = &TemplateJump::jumpToUpdatePageInBrowser;
    bool appliesAnthologyPolicy = true;                 // a series opens at the episode that is due
    QVariantMap vvSource, pvSource;                     // reported with a video; empty: the last ones stay
    void setSources(int digit, const QString &id);      // {"VS2": id} and {"PS2": id}
    std::function<void()> willOpenVideo;

    void jumpToActivity(const Card &card);              // free, paid, or without an activity the room of its link
    void jumpToConcertLive(const Card &card);
    void jumpToPayLive(const Card &card);
    void jumpToAncLive(const Card &card);
    void jumpToLive(const Card &card);
    void jumpToVideoPlayer(const Card &card);
    void jumpToSpecialTopic(const Card &card);
    void jumpToLibrary(const Card &card);               // null: the page's own
    void jumpToWebView(const Card &card);
    void jumpToBrowser(const Card &card);               // leaves the application
    void jumpToOtherApp(const Card &card);              // or offers it in the store
    void jumpToUpdatePage(const Card &card = {});       // the service's page for what this version can't open
    void jumpToUpdatePageInBrowser(const Card &card = {});

protected:
    void push(BaseViewController *next) const;
    BaseViewController *page;
    std::optional<QVariant> libId;
};

// From a page of the home tab: also to another channel.
class ChannelJump : public TemplateJump
{
public:
    ChannelJump(BaseViewController *page, const ChannelItem &channel);
    void jumpHandle(const Card &card) override;
    void jumpSwitchChannel(const Card &card);
private:
    const qint64 channelId;
};
