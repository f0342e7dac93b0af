#pragma once
#include "MoviePlayerView/VODPlayer/Anthology/AnthologyBaseCell.h"
#include "MoviePlayerView/VODPlayer/Anthology/AnthologyDetailCell.h"
#include "UIHelpper/Views/ViewList.h"

// The details of a video, and below them the lists that the service names for it: episodes, clips, other videos. One of
// the lists is the current one, in which the playing video is marked.
class AnthologyView : public QObject, public AnthologyDelegate
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AnthologyView, bool, isLoading, true)         // until a video is known
    SHOWS(AnthologyView, bool, isLoadFailed)            // and the viewer is offered to try at once
    SHOWS(AnthologyView, bool, isOfVideoBefore)         // its details are still there: their buttons take no taps
    OWNS(AnthologyDetailCell, detailCell)
    Q_PROPERTY(QAbstractItemModel *rows READ shownRows CONSTANT)
public:
    using QObject::QObject;
    ViewList *const rows = new ViewList(this);
    QAbstractItemModel *shownRows() const { return rows; }
    Weak<AnthologyDelegate> delegate;                   // is told what was chosen
    bool isWebViewChange = false;                       // the next video comes from a web page: every list is made anew

    Q_INVOKABLE void clickRetry() { if (delegate) delegate->loadAgain(); }
    void loadData(const std::shared_ptr<PhoneVideoInfo> &info);
    bool getNextUrl();                                  // chooses the next video, in the current list or the one after it

    qint64 getCurrentVideoID() const override { return m_videoId; }
    void setCurrentVideoID(qint64 videoId);             // its info and lists follow
    void selectAnthology(qint64 videoId, const QString &title, bool isManual, int playPvid, int displayType) override;
    void nullAnthologyList(const QString &url) override;
    void anthologyListCame() override { reloadAnthology(); }
signals:
    void scrollToTop();

private:
    using Category = std::shared_ptr<VideoListCategory>;
    void reloadAnthology();
    AnthologyBaseCell *getCellbyCategory(const Category &category);
    void makeCurrent(AnthologyBaseCell *cell);
    void noteADLeft(int playPvid, int displayType, AnthologyBaseCell *before);
    void autoPlayReport();

    std::shared_ptr<PhoneVideoInfo> m_videoInfo;
    QList<Category> m_categories;
    QHash<QString, AnthologyBaseCell *> m_cache;        // by title and looks
    QPointer<AnthologyBaseCell> m_currentCell;
    int m_selectType = 0;                               // the `dataType` that the playing video was chosen from
    QVariant m_collectionId;
    qint64 m_videoId = 0;
};
