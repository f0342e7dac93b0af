#include "platform/HttpReader.h"
#include <zlib.h>

static constexpr qsizetype maximumHead = 256 * 1024;

struct HttpReader::Gzip
{
    Gzip() { inflateInit2(&stream, 15 + 16); }
    ~Gzip() { inflateEnd(&stream); }
    z_stream stream{};
    bool begun = false;
    bool ended = false;
};

HttpReader::HttpReader(bool withoutBody, qint64 maximumBody) : withoutBody(withoutBody), maximumBody(maximumBody) {}

HttpReader::~HttpReader() = default;

void HttpReader::fail(State how)
{
    failure = how;
    part = End;
    keepsOpen = false;
}

HttpReader::State HttpReader::read(const char *data, qsizetype size)
{
    hasBegun = hasBegun || size > 0;
    while (size > 0 && part != End) {
        qsizetype taken = size;
        if (part == Length || part == Chunk) {
            taken = std::min<qint64>(size, left);
            append(data, taken);
            left -= taken;
            if (left == 0 && part != End)
                part = part == Chunk ? ChunkEnd : End;
        } else if (part == ToTheEnd) {
            append(data, size);
        } else {
            const char *const end = static_cast<const char *>(memchr(data, '\n', size));
            taken = end ? end - data + 1 : size;
            lineBytes += taken;
            if (lineBytes > maximumHead) {
                fail(Malformed);
            } else if (!end) {
                line.append(data, size);
            } else if (line.isEmpty()) {
                lineEnded(QByteArrayView(data, taken));
            } else {
                const QByteArray whole = std::exchange(line, {}).append(data, taken);
                lineEnded(whole);
            }
        }
        data += taken;
        size -= taken;
    }
    if (part != End)
        return Incomplete;
    if (size > 0)
        keepsOpen = false;                              // bytes that nobody asked for
    if (gzip && gzip->begun && !gzip->ended && failure == Incomplete)
        fail(Malformed);
    return failure == Incomplete ? Complete : failure;
}

HttpReader::State HttpReader::closed()
{
    if (part == ToTheEnd)
        part = End;
    return read(nullptr, 0);
}

static bool isNamed(const QByteArray &name, const char *wanted) { return qstricmp(name.constData(), wanted) == 0; }

void HttpReader::lineEnded(QByteArrayView text)
{
    text.chop(text.endsWith("\r\n") ? 2 : 1);
    switch (part) {
    case Status:
        if (!text.isEmpty())                            // some servers end a body with a line too many
            statusEnded(text);
        break;
    case Header:
        if (text.isEmpty()) {
            headEnded();
        } else if (text.front() == ' ' || text.front() == '\t') {
            if (!response.headers.isEmpty())            // a value that goes on
                response.headers.last().second += ' ' + text.trimmed().toByteArray();
        } else if (const qsizetype colon = text.indexOf(':'); colon > 0) {
            response.headers.append({text.first(colon).trimmed().toByteArray(),
                                     text.sliced(colon + 1).trimmed().toByteArray()});
        }
        break;
    case ChunkSize: {
        bool isNumber = false;
        const qsizetype extension = text.indexOf(';');
        const QByteArray digits = (extension < 0 ? text : text.first(extension)).trimmed().toByteArray();
        left = digits.toLongLong(&isNumber, 16);
        if (!isNumber || left < 0)
            fail(Malformed);
        else
            part = left > 0 ? Chunk : Trailer;
        lineBytes = 0;
        break;
    }
    case ChunkEnd:
        text.isEmpty() ? void(part = ChunkSize) : fail(Malformed);
        break;
    case Trailer:
        if (text.isEmpty())
            part = End;
        break;
    default:
        break;
    }
}

void HttpReader::statusEnded(QByteArrayView text)
{
    // "HTTP/1.1 200 OK"
    bool isNumber = false;
    status = text.size() >= 12 ? text.sliced(9, 3).toByteArray().toInt(&isNumber) : 0;
    if (!isNumber || status < 100 || !text.startsWith("HTTP/1.") || text[8] != ' '
        || (text.size() > 12 && text[12] != ' '))
        return fail(Malformed);
    keepsOpen = text[7] != '0';
    response.headers.reserve(8);
    part = Header;
}

void HttpReader::headEnded()
{
    if (status < 200) {
        if (status == 101)                              // nobody asked for another protocol
            return fail(Malformed);
        response.headers.clear();                       // the real reply follows
        part = Status;
        return;
    }
    response.status = status;
    bool isChunked = false, isEncoded = false;
    qint64 length = -1;
    for (const auto &[name, value] : response.headers) {
        if (isNamed(name, "Content-Length")) {
            bool isNumber = false;
            const qint64 stated = value.toLongLong(&isNumber);
            if (!isNumber || stated < 0 || (length >= 0 && stated != length))
                return fail(Malformed);
            length = stated;
        } else if (isNamed(name, "Transfer-Encoding")) {
            isChunked = isChunked || value.toLower().endsWith("chunked");
        } else if (isNamed(name, "Content-Encoding")) {
            isEncoded = isNamed(value, "gzip") || isNamed(value, "x-gzip");
        } else if (isNamed(name, "Connection")) {
            const QByteArray wish = value.toLower();
            keepsOpen = wish.contains("close") ? false : keepsOpen || wish.contains("keep-alive");
        }
    }
    lineBytes = 0;
    if (withoutBody || status == 204 || status == 304) {
        part = End;
        return;
    }
    if (isEncoded)
        gzip = std::make_unique<Gzip>();
    if (isChunked) {
        part = ChunkSize;
    } else if (length > maximumBody) {
        fail(TooLarge);
    } else if (length >= 0) {
        left = length;
        part = length > 0 ? Length : End;
        if (!isEncoded)
            response.body.reserve(std::min<qint64>(length, 16 * 1024 * 1024));
    } else {
        part = ToTheEnd;
        keepsOpen = false;
    }
}

void HttpReader::append(const char *data, qsizetype size)
{
    QByteArray &body = response.body;
    if (!gzip) {
        if (body.size() + size > maximumBody)
            return fail(TooLarge);
        body.append(data, size);
        return;
    }
    z_stream &stream = gzip->stream;
    stream.next_in = reinterpret_cast<Bytef *>(const_cast<char *>(data));
    stream.avail_in = uInt(size);
    gzip->begun = true;
    char decoded[32 * 1024];
    while (stream.avail_in > 0) {
        if (gzip->ended) {                              // several in a row are one; anything else behind is padding
            if (*stream.next_in != 0x1f)
                return;
            inflateReset(&stream);
            gzip->ended = false;
        }
        int result;
        do {
            stream.next_out = reinterpret_cast<Bytef *>(decoded);
            stream.avail_out = sizeof decoded;
            result = inflate(&stream, Z_NO_FLUSH);
            if (result != Z_OK && result != Z_STREAM_END && result != Z_BUF_ERROR)
                return fail(Malformed);
            const qsizetype count = sizeof decoded - stream.avail_out;
            if (body.size() + count > maximumBody)
                return fail(TooLarge);
            body.append(decoded, count);
        } while (stream.avail_out == 0 && result != Z_STREAM_END);
        gzip->ended = result == Z_STREAM_END;
    }
}
