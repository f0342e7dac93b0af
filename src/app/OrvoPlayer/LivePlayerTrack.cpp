/*
 * Finds the address of a live stream by asking a dispatcher about the current source, and keeps
 * the data report in step with the definition and address in use. A load hands its completion to
 * `ask`, then either answers with the address it already has or dispatches for another one.
 */
#include "OrvoPlayer/LivePlayerTrack.h"
#include "BaseKit/Addresses.h"
#include "NetworkModel/SourceAddresses.h"

void LiveSourceTrack::dispatch(const QString &videoName)
{
    const auto source = currentVideoSource();
    // Everything the question needs is copied into the lambda, so it reads neither the track nor
    // the source when it runs.
    resolveAside([ask = dispatcher, route = text(source->url), id = text(source->sourceId), videoName](const auto &) -> Stream {
        const QVariantMap reply = ask(route, id, videoName, false);
        const QString stream = text(reply["info"]);
        // No "info" in the reply gives an empty address, which `LivePlayerTrack::answer` takes as
        // not having a stream.
        return {route, stream.isEmpty() ? Url() : webAddress(withQueryItem(stream, "npuk", text(reply["npuk"])))};
    });
}

void LivePlayerTrack::setLiveObject(std::shared_ptr<const PhoneLiveUrlObject> live)
{
    // A null is replaced by an empty object, which keeps `m_liveObject` safe to read without a
    // check.
    m_liveObject = live ? std::move(live) : std::make_shared<PhoneLiveUrlObject>();
    setSources(m_liveObject->videoSources.all());
    m_dataReport->defineType = defineType();
}

void LivePlayerTrack::changeDefine(int definition)
{
    LiveSourceTrack::changeDefine(definition);
    m_dataReport->defineType = defineType();
}

void LivePlayerTrack::getTruthUrl(UrlAnswer completion)
{
    ask(std::move(completion));
    // After a first success, the next load repeats `streamURL` and sets `retryPlayNum` to 1; the
    // two after it dispatch with `retryNum` 1 and 2, where the count stays.
    if (isAlreadyGetStremURL && retryPlayNum == 0) {
        retryPlayNum = 1;
        // The base is called directly because the override would mark the unchanged address as a
        // new one.
        return LiveSourceTrack::answer({{}, streamURL});
    }
    if (isAlreadyGetStremURL && !isAtLastAddress())
        ++retryNum;
    dispatch(text(m_liveObject->name));
}

void LivePlayerTrack::answer(const Stream &stream)
{
    isAlreadyGetStremURL = !stream.address.isEmpty();
    if (isAlreadyGetStremURL) {
        isChangeUrl = true;
        m_dataReport->currentVideoUrl = stream.address.toString(QUrl::FullyEncoded);
    }
    LiveSourceTrack::answer(stream);
}

void LivePlayerTrack::didPlaySecond()
{
    if (isPostVV)
        m_dataReport->bufferHeartbeatIncrement();
}
