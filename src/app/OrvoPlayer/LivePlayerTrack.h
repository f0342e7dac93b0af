#pragma once
#include "NetworkModel/CDNApi.h"
#include "OrvoPlayer/DispatchedTrack.h"
#include "ServiceApi/Live.h"
#include "StatisticsModel/LiveDataReport.h"

// Something live, whose dispatcher names the stream and a key to it.
class LiveSourceTrack : public DispatchedTrack
{
public:
    const std::shared_ptr<const PhoneLiveUrlObject> &liveObject() const { return m_liveObject; }    // never null
    using Dispatcher = decltype(&CDNApi::getCDNDic);
    Dispatcher dispatcher = CDNApi::getCDNDic;          // by how it answers
protected:
    void dispatch(const QString &videoName);            // the current source; the answer is that to the question asked last
    std::shared_ptr<const PhoneLiveUrlObject> m_liveObject = std::make_shared<PhoneLiveUrlObject>();
};

// The stream of an activity's camera or of an anchor's room. Loaded again, it first tries the address that it has, and
// only then asks for another one.
class LivePlayerTrack : public LiveSourceTrack
{
public:
    void setDataReport(std::shared_ptr<LiveDataReport> report) { m_dataReport = std::move(report); }
    void setLiveObject(std::shared_ptr<const PhoneLiveUrlObject> live);
    void changeDefine(int definition) override;
    void getTruthUrl(UrlAnswer completion) override;
    void didPlaySecond();

    int retryPlayNum = 0;                               // 1 once the address has been tried again
    int retryNum = 0;                                   // addresses asked for after that
    bool isAtLastAddress() const { return retryNum == 2; }
    void resetRetryCount() { retryNum = retryPlayNum = 0; }
    bool isAlreadyGetStremURL = false;                  // without, the next load asks and doesn't count
    bool isNotifyTruthURL = false;
    qint64 cdnType = 0;                                 // 0 a first play, 1 another definition, 2 a retry by hand, 3 by itself

private:
    void answer(const Stream &stream) override;
    std::shared_ptr<LiveDataReport> m_dataReport = std::make_shared<LiveDataReport>();
};
