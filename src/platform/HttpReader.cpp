#include "platform/HttpReader.h"

static constexpr qsizetype enoughAhead = 1024 * 1024, enoughToJudge = 32;

HttpReader::HttpReader(const HttpRequest &request)
    : m_stream(request, {
          [this](const HttpResponse &response) {
              const std::lock_guard guard(m_lock);
              m_head = response;
              m_changed.notify_all();
              return true;
          },
          [this](QByteArrayView bytes) {
              const std::lock_guard guard(m_lock);
              m_bytes.append(bytes);
              m_changed.notify_all();
              return true;
          },
          [this](const Error &error) {
              const std::lock_guard guard(m_lock);
              m_end = error;
              m_changed.notify_all();
          },
          [this] {
              const std::lock_guard guard(m_lock);
              m_isFull = m_bytes.size() >= enoughAhead;
              return !m_isFull;
          }})
{
}

const HttpResponse &HttpReader::head()
{
    std::unique_lock guard(m_lock);
    m_changed.wait(guard, [this] { return m_head.status || m_end; });
    return m_head;
}

QByteArray HttpReader::read()
{
    std::unique_lock guard(m_lock);
    m_changed.wait(guard, [this] { return m_bytes.size() >= enoughToJudge || m_end; });
    const QByteArray bytes = std::exchange(m_bytes, {});
    const bool wasFull = std::exchange(m_isFull, false);
    guard.unlock();
    if (wasFull)
        m_stream.resume();
    return bytes;
}
