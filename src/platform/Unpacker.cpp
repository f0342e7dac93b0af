#include "platform/Unpacker.h"
#include <array>
#include <brotli/decode.h>
#include <zlib.h>

namespace {

using UnpackedPiece = std::array<uint8_t, 32 * 1024>;

class ZlibUnpacker : public Unpacker
{
public:
    ~ZlibUnpacker() override { inflateEnd(&m_stream); }

    bool unpack(QByteArrayView bytes, const Sink &sink) override
    {
        if (bytes.isEmpty())
            return true;
        if (!m_stream.state && inflateInit2(&m_stream, windowBitsFor(uchar(bytes.front()))) != Z_OK)
            return false;
        m_stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(bytes.data()));
        m_stream.avail_in = uInt(bytes.size());
        UnpackedPiece piece;
        do {
            if (m_isWhole)
                inflateReset(&m_stream);                // gzip may have several members
            m_stream.next_out = piece.data();
            m_stream.avail_out = uInt(piece.size());
            const int result = inflate(&m_stream, Z_NO_FLUSH);
            m_isWhole = result == Z_STREAM_END;
            if ((!m_isWhole && result != Z_OK && result != Z_BUF_ERROR) || !sink({piece.data(), m_stream.next_out}))
                return false;
        } while (m_stream.avail_in > 0 || (m_stream.avail_out == 0 && !m_isWhole));
        return true;
    }

    bool isWhole() const override { return m_isWhole; }

private:
    // Some servers send "deflate" without the zlib header that belongs to it.
    static int windowBitsFor(uchar first) { return first == 0x1f ? MAX_WBITS + 16 : (first & 0x8f) == Z_DEFLATED ? MAX_WBITS : -MAX_WBITS; }

    z_stream m_stream{};
    bool m_isWhole = true;                              // a reply without a body may name a coding, too
};

class BrotliUnpacker : public Unpacker
{
public:
    ~BrotliUnpacker() override { BrotliDecoderDestroyInstance(m_state); }

    bool unpack(QByteArrayView bytes, const Sink &sink) override
    {
        auto *in = reinterpret_cast<const uint8_t *>(bytes.data());
        size_t left = size_t(bytes.size());
        UnpackedPiece piece;
        BrotliDecoderResult result;
        do {
            uint8_t *out = piece.data();
            size_t room = piece.size();
            result = BrotliDecoderDecompressStream(m_state, &left, &in, &room, &out, nullptr);
            if (result == BROTLI_DECODER_RESULT_ERROR || !sink({piece.data(), out}))
                return false;
        } while (result == BROTLI_DECODER_RESULT_NEEDS_MORE_OUTPUT);
        m_isWhole = result == BROTLI_DECODER_RESULT_SUCCESS;
        return left == 0;
    }

    bool isWhole() const override { return m_isWhole; }

private:
    BrotliDecoderState *const m_state = BrotliDecoderCreateInstance(nullptr, nullptr, nullptr);
    bool m_isWhole = true;
};

}

std::unique_ptr<Unpacker> Unpacker::of(const QByteArray &coding)
{
    if (coding == "gzip" || coding == "x-gzip" || coding == "deflate")
        return std::make_unique<ZlibUnpacker>();
    if (coding == "br")
        return std::make_unique<BrotliUnpacker>();
    return nullptr;
}
