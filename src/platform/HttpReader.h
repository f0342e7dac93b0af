#pragma once
#include "platform/Http.h"

// Reads one reply from the bytes of a connection: its head, a body by length, in chunks or to the end, gzip decoded.
class HttpReader
{
public:
    enum State { Incomplete, Complete, Malformed, TooLarge };

    HttpReader(bool withoutBody, qint64 maximumBody);   // a reply to HEAD has none, whatever its head says
    ~HttpReader();
    State read(const char *data, qsizetype size);
    State closed();                                     // no more bytes come

    HttpResponse response;
    bool hasBegun = false;                              // something has arrived
    bool keepsOpen = false;                             // the connection can carry another request

private:
    enum Part { Status, Header, Length, ChunkSize, Chunk, ChunkEnd, Trailer, ToTheEnd, End };
    struct Gzip;
    void lineEnded(QByteArrayView line);
    void statusEnded(QByteArrayView line);
    void headEnded();
    void append(const char *data, qsizetype size);
    void fail(State how);

    const bool withoutBody;
    const qint64 maximumBody;
    Part part = Status;
    int status = 0;                                     // goes into the response once the head is whole
    State failure = Incomplete;
    QByteArray line;                                    // what has come of one that isn't whole yet
    qsizetype lineBytes = 0;
    qint64 left = 0;                                    // of the body or the chunk
    std::unique_ptr<Gzip> gzip;
};
