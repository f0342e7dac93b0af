#pragma once
#include <QVariantMap>
#include <functional>
#include <memory>
#include <optional>

class BaseViewController;
class TemplateData;

// The ways to pages. Pages open one another in circles, their rooms don't know one another: each page's own room fills
// the way to it when the program starts, and anyone may take it.
namespace Ways {

// The first pages of the tabs.
using MakePage = std::function<BaseViewController *()>;
inline MakePage homeTab, searchTab, cardsTab, offlineTab, userTab;

// Players, over the tabs; nothing happens while one is there already. Say first where the viewer came from
// (SourceStatisticsConn).
inline std::function<void(qint64 videoId)> openVideo;
inline std::function<void(qint64 activityId, bool isNeedPay)> openActivityLive;
inline std::function<void(const QVariantMap &parameters)> openAnchorRoom;               // of the link that leads there
inline std::function<void(const std::shared_ptr<TemplateData> &card)> openTVChannel;

// A page of the web. The maker's is for who pushes or presents it himself; the other goes onto the selected tab's pages.
// The bar shows the given title until the document's is there. A `sharePicture` is only kept: a page says itself what to share.
inline std::function<BaseViewController *(const QString &url, const QString &title, const std::optional<QString> &sharePicture)>
    makeWebPage;
inline std::function<void(const QString &url, const QString &title)> openWebPage;

// The purchase page, over everything; see IAPCommonUtil::productWithVideoId.
inline std::function<void(qint64 videoId, const QString &iapType, const QString &sourceType, int entranceType,
                          std::function<void(BaseViewController *page, bool isBought)> closeBlock)> openPurchasePage;

// Pages to look around in, to be pushed. `libId` is the media library that a topic's cards fall back on.
inline std::function<BaseViewController *(const QVariant &libId, const QString &title, qint64 subjectId)> makeTopicPage;
inline std::function<BaseViewController *(const QVariant &type, const QString &filter)> makeMediaLibrary;
inline MakePage makeChannelEditor;
inline MakePage makeMyComments;

// The downloads that aren't finished. With `presentType` 1 it is to be presented, and closes itself.
inline std::function<BaseViewController *(int presentType)> makeDownloadingList;

// `tag` says for the log what asks; `isAllowRefresh`, whether the page below loads anew afterwards.
inline std::function<void(int tag, bool isAllowRefresh)> openLogin;

}
