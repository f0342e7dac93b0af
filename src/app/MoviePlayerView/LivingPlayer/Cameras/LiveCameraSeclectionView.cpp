#include "MoviePlayerView/LivingPlayer/Cameras/LiveCameraSeclectionView.h"
#include "platform/Clock.h"
#include "platform/NotificationCenter.h"

void LiveCameraCellView::setCameraData(const std::shared_ptr<const LiveCameraData> &camera)
{
    m_cameraData = camera;
    titleLabel = text(camera->cameraName);
    descLabel = text(camera->cameraDesc);
    updateImage();
}

void LiveCameraCellView::updateImage()
{
    const QString picture = text(m_cameraData->cameraPic), now = QString::number(Clock::now(), 'f', 0);
    if (picture.endsWith(u'/'))
        imageView = picture + QStringLiteral("220_124/live/%1/%2.jpg").arg(text(m_cameraData->cameraId), now);
    else if (!picture.isEmpty())                        // the fragment isn't sent; it keeps the last snapshot from being taken again
        imageView = picture + u'#' + now;
    vipImageView = text(m_cameraData->cameraIcon);
}

void LiveCameraCellView::setOnLineCount(qint64 viewers)
{
    if (viewers <= 10'000)
        onlineLabel = QStringLiteral("%1人在看").arg(viewers ? viewers : 1);
    else if (viewers < 1'000'000)
        onlineLabel = QStringLiteral("%1万人在看").arg(double(viewers) / 10'000, 0, 'f', 1);
    else
        onlineLabel = QStringLiteral("%1万人在看").arg(viewers / 10'000);
}

void LiveCameraCellView::onCameraSelection()
{
    if (isPresent(m_cameraData->cameraId))
        NotificationCenter::post("WEBVIEW_CHANGEVIDEO_NOTIFICATION",
                                 QVariantMap{{"cameraId", m_cameraData->cameraId}, {"cameraName", titleLabel.value()}});
}

QList<LiveCameraCellView *> LiveCameraSeclectionView::cells() const
{
    QList<LiveCameraCellView *> all;
    for (QObject *cell : m_cells.views())
        all << static_cast<LiveCameraCellView *>(cell);
    return all;
}

void LiveCameraSeclectionView::setDataSource(const LiveCameras &cameras)
{
    for (LiveCameraCellView *old : cells())
        old->deleteLater();
    QList<QObject *> made;
    for (const auto &camera : cameras) {
        auto *cell = new LiveCameraCellView(this);
        cell->setCameraData(camera);
        cell->isLiving = made.isEmpty();
        made << cell;
    }
    m_cells.replace(made);
}

void LiveCameraSeclectionView::setLivingCamera(qint64 cameraId)
{
    for (LiveCameraCellView *cell : cells())
        cell->isLiving = cell->tag() == cameraId;
}

void LiveCameraSeclectionView::setOnLineDatas(const LiveCameraCounts &counts)
{
    for (LiveCameraCellView *cell : cells())
        for (const auto &count : counts)
            if (isPresent(count->cid) && isPresent(count->num) && integer(count->cid) == cell->tag())
                cell->setOnLineCount(integer(count->num));
}

void LiveCameraSeclectionView::updateCamerasImage()
{
    for (LiveCameraCellView *cell : cells())
        cell->updateImage();
}

#include "moc_LiveCameraSeclectionView.cpp"
