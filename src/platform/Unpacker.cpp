#include "platform/Unpacker.h"
#include <array>

bool Unpacker::unpack(QByteArrayView bytes, const Sink &sink)
{
    if (bytes.isEmpty())
        return true;
    m_stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(bytes.data()));
    m_stream.avail_in = uInt(bytes.size());
    std::array<uint8_t, 32 * 1024> piece;
    do {
        if (m_isWhole)
            inflateReset(&m_stream);                    // gzip may have several members
        m_stream.next_out = piece.data();
        m_stream.avail_out = uInt(piece.size());
        const int result = inflate(&m_stream, Z_NO_FLUSH);
        m_isWhole = result == Z_STREAM_END;
        if ((!m_isWhole && result != Z_OK && result != Z_BUF_ERROR) || !sink({piece.data(), m_stream.next_out}))
            return false;
    } while (m_stream.avail_in > 0 || (m_stream.avail_out == 0 && !m_isWhole));
    return true;
}
