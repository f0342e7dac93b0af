#include "MoviePlayerView/VODPlayer/Anthology/Chooser/AllAnthologyView.h"
#include "BaseKit/Addresses.h"
#include "DownloadModel/DownloadModel.h"
#include "DownloadModel/utils/DownloadUtils.h"
#include "ServiceApi/ApplicationConfig.h"
#include "UIHelpper/Alerts/AlertView.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "UIHelpper/Pages/PagesOverPanels.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "UIHelpper/Ways.h"
#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/NotificationCenter.h"
#include "platform/Url.h"
#include "platform/UserDefaults.h"
#include <QPointer>

std::shared_ptr<DownloadListData> AllAnthologyView::downloadData() const
{
    return m_pages.list() ? record<DownloadListData>(m_pages.list()->data) : nullptr;
}

// The definition

void AllAnthologyView::configureForDownload()
{
    if (!isDownload || isEmpty)
        return;
    const DownloadDefinitions definitions(downloadData());
    currentDefinition = definitions.defaultDefinition(ApplicationConfig::getDownDefine());
    definitionChoiceButton = definitions.getDefinitionNameWithDefine(currentDefinition);
    QVariantList choices;
    for (const DownloadDefinitions::Entry &entry : definitions.choices())
        choices << QVariantMap{{"definition", entry.definition}, {"name", entry.name}, {"needPay", entry.needPay}};
    definitionChoices = choices;
}

void AllAnthologyView::didChoseDefinition(int definition)
{
    isChoosingDefinition = false;
    const DownloadDefinitions definitions(downloadData());
    if (const QString refusal = definitions.canDownloadWithDefinition(definition); !refusal.isEmpty())
        return offerMembership(refusal);
    currentDefinition = definition;
    ApplicationConfig::saveDownDefine(QString::number(definition));
    definitionChoiceButton = definitions.getDefinitionNameWithDefine(definition);
}

void AllAnthologyView::offerMembership(const QString &message)
{
    auto *const alert = new AlertView({}, message, "取消", "立即开通", nullptr, -2);
    alert->otherHandler = [self = QPointer(this)] {
        if (!self || !self->m_choice.downloadOpenVip)
            return;
        self->m_choice.downloadOpenVip();
        self->clickBackButton();
    };
    alert->show();
}

// An episode

void AllAnthologyView::didSelectForDownload(const VideoListObject &episode)
{
    const DownloadRows::Status status = DownloadRows::statusOf(episode);
    if (integer(episode.isvip) == 1 && episode.downloadUrl.count() == 0)
        offerMembership("该视频仅支持会员下载,请开通会员");
    else if (status == DownloadRows::Forbidden)
        (new AlertView("因版权问题，该视频无法缓存", {}, "确定", {}, nullptr, -3))->show();
    else if (status != DownloadRows::Possible)
        askAboutDownload(episode.key(), status == DownloadRows::Failed);
    else if (!YRCommUties::nonWifiDownloadEnable())
        (new AlertView("提示", cellularDownloadsAreOff, "我知道了", {}, nullptr, -1))->show();
    else
        addDownloadFile(episode);
}

// The answers go by the key: a page may come in front of the row while the viewer thinks.
void AllAnthologyView::askAboutDownload(const QString &key, bool hasFailed)
{
    auto *const alert = new AlertView("提示", hasFailed ? "是否重新缓存该视频?" : "是否删除该缓存任务?", "删除", hasFailed ? "重新缓存" : "取消");
    alert->isCancelHarmless = false;
    alert->cancelHandler = [key, self = QPointer<QObject>(this)] {
        DownloadModel::sharedModel().deleteRequest(DownloadList::singleton().objectAtKey(key));
        DownloadModel::sharedModel().deleteFinishFile(FinishList::singleton().objectAtKey(key));
        DownloadModel::sharedModel().saveFinishedFile();
        NotificationCenter::post("DeleteDownloadedFileFromAllAnthologyView", QVariant::fromValue(self.data()));
    };
    if (hasFailed)
        alert->otherHandler = [key, self = QPointer(this)] {
            if (const FileModelPtr record = DownloadList::singleton().objectAtKey(key))
                return DownloadModel::sharedModel().retryDownload(record);
            DownloadModel::sharedModel().deleteFinishFile(FinishList::singleton().objectAtKey(key));
            DownloadModel::sharedModel().saveFinishedFile();
            if (const EpisodeList::Episode episode = self ? self->videoList->episodes().value(self->videoList->indexOf(key.toLongLong())) : nullptr)
                self->didSelectForDownload(*episode);
        };
    alert->show();
}

void AllAnthologyView::addDownloadFile(const VideoListObject &episode)
{
    UserDefaults::set("ADOUT", "out-download");
    UserDefaults::synchronize();
    const auto sources = episode.downloadUrl.all();
    const auto wanted = std::ranges::find_if(sources, [this](const auto &one) { return integer(one->definition) == currentDefinition; });
    const auto source = wanted == sources.end() ? sources.value(0) : *wanted;
    if (!source || text(source->url).isEmpty())
        return showToastWithMessage(&KeyWindow::shared(), "下载地址为空");

    const DownloadOrder order{
        .url = text(source->url),
        .videoDomains = downloadData()->videoDomains,
        .filename = text(episode.name) + ".MP4",
        .fileId = episode.key(),
        .fileDefine = int(integer(source->definition)),
        .fileimage = text(episode.image),
        .collectionId = episode.collectionId,
        .collectionName = episode.collectionName,
        .collectionImage = episode.collectionImage,
        .rootId = episode.rootId,
        .typeId = integer(m_choice.parameters.value("downloadType")),
        .selectName = episode.name,
        .selectIndex = episode.videoIndex,
    };
    LogInfo("addDownloadFile|", QStringLiteral("fileId:%1,fileName:%2,fileUrl:%3").arg(order.fileId, order.filename, order.url));
    DownloadModel::sharedModel().downFileUrl(order);
}

void AllAnthologyView::clickDownloadManageButton()
{
    if (downloadingCount <= 0 || isLeaving || KeyWindow::shared().topView() != this || !Ways::makeDownloadingList)
        return;
    PagesOverPanels::show(new PhoneNavigationViewController(Ways::makeDownloadingList(1)));
    if (Device::systemVersionNumber() < 8)
        clickBackButton();
}

void AllAnthologyView::postDownloadWithStatus(const QString &status, const QString &address, const QString &errorCode, const QString &ex)
{
    if (!isDownload)
        return;
    const EpisodeList::Episode first = errorCode.isEmpty() ? videoList->episodes().value(0) : nullptr;
    const auto source = first ? first->downloadUrl.all().value(0) : nullptr;
    const QUrl url = urlFromText(address);
    NotificationCenter::post("DownloadStatisticsNotification", QVariantMap{
        {"t", "6"}, {"s", "1"}, {"f", status}, {"e", errorCode}, {"si", source ? parameterForKey(urlFromText(text(source->url)), "gsid") : ""},
        {"a", "0"}, {"h", url.host()}, {"l", pathAndQuery(url)}, {"ex", ex}, {"z", "1"}, {"n", ""}, {"b", ""}, {"pt", ""},
    });
}
