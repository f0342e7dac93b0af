#include "OrvoPlayer/DispatchedTrack.h"
#include "platform/RunLoop.h"
#include "platform/UserDefaults.h"

static const QString definitionKey = QStringLiteral("rivo_define_flag");

DispatchedTrack::DispatchedTrack()
{
    const QVariant chosen = UserDefaults::value(definitionKey);
    m_defineType = isPresent(chosen) ? int(integer(chosen)) : 1;
}

void DispatchedTrack::setSources(const QList<std::shared_ptr<PhoneVideoSource>> &sources)
{
    m_sources = sources;
    pickSource();
}

void DispatchedTrack::changeDefine(int definition)
{
    m_defineType = definition;
    UserDefaults::set(definitionKey, definition);
    pickSource();
}

int DispatchedTrack::defineType() const
{
    return isPresent(m_source->definition) ? int(integer(m_source->definition)) : m_defineType;
}

void DispatchedTrack::pickSource()
{
    m_source = m_sources.isEmpty() ? std::make_shared<PhoneVideoSource>() : m_sources.first();
    for (const auto &source : std::as_const(m_sources))
        if (integer(source->definition) == m_defineType)
            m_source = source;
}

void DispatchedTrack::ask(UrlAnswer completion)
{
    m_completion = std::move(completion);
    ++m_questions;
}

void DispatchedTrack::resolveAside(Resolve resolve)
{
    onGlobalQueue([resolve = std::move(resolve), number = m_questions, track = weak_from_this()] {
        const Stream stream = resolve(track);
        onMainThread([stream, number, track] {
            const auto self = track.lock();
            if (self && self->m_questions == number)
                self->answer(stream);
        });
    });
}

void DispatchedTrack::answer(const Stream &stream)
{
    streamURL = stream.address;
    if (const UrlAnswer completion = std::exchange(m_completion, nullptr))
        completion(streamURL);
}
