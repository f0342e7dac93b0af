#pragma once
#include "platform/Http.h"
#include <condition_variable>
#include <mutex>
#include <optional>

// The answer to a request, for a thread that may wait for it. It starts when it is made. What isn't read yet is gathered
// up to a bound; then the sender waits.
class HttpReader
{
public:
    explicit HttpReader(const HttpRequest &request);
    const HttpResponse &head();                         // waits; status 0: none came
    QByteArray read();                                  // waits, first for enough to tell what it is; none: it has ended
    const Error &error() const { return *m_end; }       // then
    void cancel() { m_stream.cancel(); }                // any thread
private:
    Q_DISABLE_COPY(HttpReader)
    std::mutex m_lock;
    std::condition_variable m_changed;
    HttpResponse m_head;
    QByteArray m_bytes;
    std::optional<Error> m_end;
    bool m_isFull = false;
    HttpStream m_stream;                                // goes first, and waits for the calls that it still makes
};
