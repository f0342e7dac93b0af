#pragma once
#include <QByteArray>
#include <functional>
#include <zlib.h>

// Undoes gzip while a reply arrives. libcurl could, but takes half a packed body for a whole one.
class Unpacker
{
public:
    using Sink = std::function<bool(QByteArrayView)>;   // false: no more

    Unpacker() { inflateInit2(&m_stream, MAX_WBITS + 16); }
    ~Unpacker() { inflateEnd(&m_stream); }
    bool unpack(QByteArrayView bytes, const Sink &sink);        // false: damaged, or the sink refused
    bool isWhole() const { return m_isWhole; }          // the body may end here

private:
    Q_DISABLE_COPY(Unpacker)
    z_stream m_stream{};
    bool m_isWhole = true;                              // a reply without a body may name a coding, too
};
