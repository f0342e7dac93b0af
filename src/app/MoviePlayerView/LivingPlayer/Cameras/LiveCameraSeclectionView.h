#pragma once
#include "ServiceApi/Live.h"
#include "UIHelpper/Views/Shows.h"
#include "UIHelpper/Views/ViewList.h"
#include <QtQml/qqmlregistration.h>

using LiveCameras = QList<std::shared_ptr<LiveCameraData>>;
using LiveCameraCounts = QList<std::shared_ptr<LiveCameraOnLineData>>;

// One camera: a snapshot of what it sees, its name and its viewers.
class LiveCameraCellView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LiveCameraCellView, QString, imageView)       // addresses
    SHOWS(LiveCameraCellView, QString, vipImageView)
    SHOWS(LiveCameraCellView, QString, titleLabel)
    SHOWS(LiveCameraCellView, QString, descLabel)
    SHOWS(LiveCameraCellView, QString, onlineLabel)     // empty until a count arrives
    SHOWS(LiveCameraCellView, bool, isLiving)           // it is the one that plays
public:
    using QObject::QObject;
    void setCameraData(const std::shared_ptr<const LiveCameraData> &camera);
    qint64 tag() const { return integer(m_cameraData->cameraId); }
    void updateImage();
    void setOnLineCount(qint64 viewers);
    Q_INVOKABLE void onCameraSelection();               // tells the page by "WEBVIEW_CHANGEVIDEO_NOTIFICATION"
private:
    std::shared_ptr<const LiveCameraData> m_cameraData = std::make_shared<LiveCameraData>();
};

// The cameras of an activity, in a row. The mark moves when the page says so, not at a tap.
class LiveCameraSeclectionView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *cells READ cellList CONSTANT)
public:
    using QObject::QObject;
    void setDataSource(const LiveCameras &cameras);
    void setLivingCamera(qint64 cameraId);
    void setOnLineDatas(const LiveCameraCounts &counts);
    void updateCamerasImage();
    QList<LiveCameraCellView *> cells() const;
private:
    QAbstractItemModel *cellList() { return &m_cells; }
    ViewList m_cells{this};
};
