#pragma once
#include "ServiceApi/ChannelList.h"
#include "ServiceApi/Template.h"

class BaseViewController;

// Where a tap on a card leads. By itself it is the rule of a page about one subject; a channel's page differs a little.
class TemplateJump
{
public:
    using Card = std::shared_ptr<TemplateData>;
    // Pages are pushed onto `page`'s stack. `libId` is the media library for cards that name none.
    TemplateJump(BaseViewController *page, const QVariant &libId) : page(page), libId(libId) {}
    virtual ~TemplateJump() = default;

    virtual void jumpHandle(const Card &card);
    void jumpToConcertLive(const Card &card);
    void jumpToPayLive(const Card &card);
    void jumpToAncLive(const Card &card);
    virtual void jumpToLive(const Card &card);
    void jumpToVideoPlayer(const Card &card);
    void jumpToSpecialTopic(const Card &card);
    void jumpToLibrary(const Card &card);               // null: the page's own
    void jumpToWebView(const Card &card);
    void jumpToBrowser(const Card &card);               // leaves the application
    void jumpToOtherApp(const Card &card);              // or offers it in the store

    // Reported with what is opened from here: the digit of "VS1" and "PS1", and the page's id.
    QString sourceDigit = QStringLiteral("2"), sourceId;

protected:
    using Operation = void (TemplateJump::*)(const Card &card);
    void jumpByType(const Card &card, Operation unknownType);
    static Card playErrorCard();                        // the service's page for what this version can't open
    void setVideoSource() const;
    BaseViewController *const page;
    const QVariant libId;
};

// From a page of the home tab: also to another channel.
class ChannelJump : public TemplateJump
{
public:
    ChannelJump(BaseViewController *page, const ChannelItem &channel);
    void jumpHandle(const Card &card) override;
    void jumpSwitchChannel(const Card &card);
    void jumpToLive(const Card &card) override;
private:
    const qint64 channelId;
};
