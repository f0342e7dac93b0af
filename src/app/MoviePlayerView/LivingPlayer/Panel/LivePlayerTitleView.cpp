#include "MoviePlayerView/LivingPlayer/Panel/LivePlayerTitleView.h"
#include "UIHelpper/Pages/KeyWindow.h"
#include "WebPages/Pages/ActivityWebView.h"

static const QString loading = QStringLiteral("正在加载...");

LivePlayerTitleView::LivePlayerTitleView(QObject *parent) : QObject(parent)
{
    titleLabel->setText(loading);
    connect(this, &LivePlayerTitleView::isUnfoldedChanged, this, [this] {
        KeyWindow::shared().setPanelOpen(this, isUnfolded, [this] { dismissCameraChoiceView(); });
    });
}

LiveTitleButton *LivePlayerTitleView::makeButton(const QString &title, const QString &picture)
{
    auto *button = new LiveTitleButton(this);
    button->title = title;
    button->picture = picture;
    return button;
}

void LivePlayerTitleView::configCameraBtn(const std::shared_ptr<const VideoActivityInfo> &info, const LiveCameras &cameraList)
{
    const CameraButton wanted(info, cameraList);
    if (wanted.title.isEmpty())
        return;
    m_cameraButton = wanted;
    replaceView(cameraBtn, makeButton(wanted.title, wanted.picture));
    connect(cameraBtn, &LiveTitleButton::clicked, this, &LivePlayerTitleView::onCameraBtnDidClicked);
    if (wanted.opensCameraList())
        cameraSeclectionView->setDataSource(cameraList);
}

void LivePlayerTitleView::setInteractions(const QList<std::shared_ptr<VideoActivityInfo>> &interactions)
{
    for (const auto &activity : interactions.mid(0, 2)) {
        LiveTitleButton *button = makeButton(text(activity->title), text(activity->img));
        connect(button, &LiveTitleButton::clicked, this, [this, url = text(activity->url)] { openActivityWeb(url); });
        activityButtons.append(button);
    }
}

void LivePlayerTitleView::showFailure(const std::function<void()> &retry)
{
    titleLabel->setText("节目信息加载失败");
    if (activityButtons.rowCount() > 0)
        return;
    LiveTitleButton *button = makeButton("重试", {});
    connect(button, &LiveTitleButton::clicked, this, [=, this] {
        titleLabel->setText(loading);
        retry();
    });
    activityButtons.append(button);
}

void LivePlayerTitleView::onCameraBtnDidClicked()
{
    if (!m_cameraButton.opensCameraList())
        return openActivityWeb(applyCamaraId(m_cameraButton.page, camaraId));
    cameraSeclectionView->updateCamerasImage();
    isUnfolded = true;
}

void LivePlayerTitleView::openActivityWeb(const QString &url)
{
    closeActivityWeb();
    m_activityWeb = new ActivityWebView;
    m_activityWeb->startLoadWithUrl(url);
}

void LivePlayerTitleView::closeActivityWeb()
{
    if (const auto open = std::exchange(m_activityWeb, nullptr))
        open->clickBack();
}

#include "moc_LivePlayerTitleView.cpp"
