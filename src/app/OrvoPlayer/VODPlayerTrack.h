#pragma once
#include "OrvoPlayer/KXVideoPlayerTrack.h"
#include "ServiceApi/Videos.h"
#include <QStringList>
#include <optional>

// A film or an episode: its download when there is one, else the stream that the dispatchers name for one of its sources.
class VODPlayerTrack : public KXVideoPlayerTrack, public std::enable_shared_from_this<VODPlayerTrack>
{
public:
    VODPlayerTrack();                                   // in the definition that the viewer chose last

    void setVideoObject(std::shared_ptr<VideoAuthentication> video);
    const std::shared_ptr<VideoAuthentication> &videoObject() const { return m_videoObject; }
    std::shared_ptr<const PhoneVideoSource> currentVideoSource() const { return m_source; }        // never null
    int defineType() const;                             // the one in use: not every video has the one chosen last
    void changeDefine(int definition);                  // also for later videos

    void getTruthUrl(UrlAnswer completion) override;    // a newer question takes the place of one still running
    QString currentRouteURL;                            // what was asked of the dispatcher
    bool isLocalFile() const { return m_download && !isLocalFileError; }       // the download is what plays
    bool isLocalFileError = false;                      // the next load leaves the download alone

    // The node that serves the stream has failed: the dispatchers are told to name another one.
    bool writeToCDN();                                  // false without a stream, or when its address has no host
    void clearCDNList() { m_failedHosts.clear(); }
    int getRetryNum() const { return int(m_failedHosts.size()); }
    bool canRetry();                                    // once around each position where it failed

    // Why the next load asks the dispatchers again; reported as `cdnType`.
    bool isReplayRetryCDN = false;
    bool isManualRetryCDN = false;
    bool isAutoRetryCDN = false;
    bool isChangeDefineRetryCDN = false;
    QString cdnType;                                    // 0 a first play, 1 another definition, 2 a retry by hand, 3 by itself

    // Seconds since 1970, or 0: when the search for the address began, and when the stream's node was asked first.
    double routerTimeConsume = 0;
    double cdnTimeConsume = 0;

    // Notes of the page for its reports.
    bool isTryPlay = false;
    QString sourceId;
    bool isPostVV = false;
    bool isPostError = false;
    bool isChangeUrl = false;                           // set by each new address
    bool isChangeDefineStatistics = false;

    // Also kept for the next time, in the viewer's history, and as what the home page offers to go on with.
    void setLastDurationWatchedInSeconds(double seconds) override;

    struct Download { QString path; int definition = 0; };
    static inline std::function<std::optional<Download>(qint64 videoId)> finishedDownload;         // filled by the downloads

private:
    struct Question;
    struct Stream { QString route, address; };
    // Any thread; waits for the dispatchers.
    static Stream resolve(const Question &question, const std::weak_ptr<VODPlayerTrack> &track);
    void answer(const Stream &stream);
    void pickSource();
    void noteRetryReason();
    void recordPosition(double seconds);

    std::shared_ptr<VideoAuthentication> m_videoObject = std::make_shared<VideoAuthentication>();
    std::shared_ptr<const PhoneVideoSource> m_source = std::make_shared<PhoneVideoSource>();
    std::optional<Download> m_download;
    int m_defineType;                                   // chosen last
    QStringList m_failedHosts;
    std::optional<double> m_errorPosition;
    UrlAnswer m_completion;
    int m_questions = 0;                                // only the latest is answered
};
