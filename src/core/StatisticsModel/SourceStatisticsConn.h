#pragma once
#include <QVariantMap>

// Where the viewer came from: whoever opens a video says so here first, and the players report it. Main thread.
class SourceStatisticsConn
{
public:
    static SourceStatisticsConn &sharedInstance();

    // An entry point: "VS" and a digit for plays, "PS" and the same digit for page views, with its id or code.
    void setPVSourceWithDic(const QVariantMap &source) { m_pvSource = source; }
    void setVVSourceWithDic(const QVariantMap &source) { m_vvSource = source; }
    QVariantMap getPVSource() const;                    // {"PS7": "11"} until one is set
    QVariantMap getVVSource() const;                    // {"VS7": "11"} until one is set

    // The page that was left last.
    void setFromPageSourceWithDic(const QVariantMap &page) { m_fromPage = page; }
    QVariantMap getFromPageSource() const;              // "fromPageNumber" and "fromPageId", maybe empty

    // The next episode by itself.
    bool isAutoPlayNext = false;                        // the current video started so
    int autoPlayCount = 0;                              // so many did in a row
    int rootId = 0;                                     // the root category of the current video
    QString reportStr;
    void reSetAutoPlayPar();                            // all but `rootId`

private:
    SourceStatisticsConn() = default;
    QVariantMap m_pvSource, m_vvSource, m_fromPage;
};
