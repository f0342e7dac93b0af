/*
 * Serves the application's content over HTTP on the loopback address. serve() takes the path and
 * the range from a request, asks the Answerer, and turns its Answer into a response whose body
 * libmicrohttpd pulls piece by piece through Transfer. As each connection has a thread, the one
 * Answerer can be called from several at once and must allow for that.
 */
#include "platform/LocalServer.h"
#include "platform/SignalStack.h"
#include <QRegularExpression>
#include <arpa/inet.h>
#include <microhttpd.h>

using LocalServer::Answer;
using LocalServer::Answerer;

namespace {

// An answer's bytes on their way. Whoever waits for a slow sender holds up nobody else: each connection has its thread.
struct Transfer
{
    const Answer answer;
    const qint64 first;
    QByteArray rest;

    static ssize_t read(void *transfer, uint64_t sent, char *to, size_t most)
    {
        auto *self = static_cast<Transfer *>(transfer);
        // `sent` counts from the start of this body, so with `first` at 1000 and 500 bytes sent
        // the next read is at 1500. Reading only when `rest` is empty keeps that position right,
        // as nothing read is still waiting.
        if (self->rest.isEmpty())
            self->rest = self->answer.read(self->first + qint64(sent));
        const size_t size = std::min(most, size_t(self->rest.size()));
        // No more bytes means the end only where the size was unknown. Where it was announced, it
        // is an error, so that the client doesn't take a short body for a full one.
        if (size == 0)
            return self->answer.size < 0 ? MHD_CONTENT_READER_END_OF_STREAM : MHD_CONTENT_READER_END_WITH_ERROR;
        memcpy(to, self->rest.constData(), size);
        self->rest.remove(0, qsizetype(size));
        return ssize_t(size);
    }
    static void end(void *transfer) { delete static_cast<Transfer *>(transfer); }
};

MHD_Result send(MHD_Connection *connection, int status, MHD_Response *response)
{
    const MHD_Result result = MHD_queue_response(connection, unsigned(status), response);
    // Gives up only our reference; a queued response lives on until it is sent, and then
    // Transfer::end() frees the transfer.
    MHD_destroy_response(response);
    return result;
}

MHD_Result serve(void *answerer, MHD_Connection *connection, const char *path, const char *, const char *, const char *, size_t *, void **state)
{
    provideSignalStack();
    if (!std::exchange(*state, connection))
        return MHD_YES;                                 // only its head is here
    // 18 digits always fit a qint64. A missing header, several ranges or another unit don't match,
    // and the whole is sent.
    static const QRegularExpression form(QStringLiteral("^bytes=(\\d{0,18})-(\\d{0,18})$"));
    const auto range = form.match(QString::fromLatin1(MHD_lookup_connection_value(connection, MHD_HEADER_KIND, "Range")));
    const QString from = range.captured(1), to = range.captured(2);
    const Answer answer = (*static_cast<Answerer *>(answerer))(path, from.toLongLong());
    if (!answer.read)
        return send(connection, answer.status, MHD_create_response_from_buffer(0, nullptr, MHD_RESPMEM_PERSISTENT));
    MHD_set_connection_option(connection, MHD_CONNECTION_OPTION_TIMEOUT, 0u);           // a film may pause for hours

    const bool isPart = answer.hasRanges && answer.size >= 0 && !(from.isEmpty() && to.isEmpty());
    const qint64 first = !isPart ? 0 : from.isEmpty() ? std::max<qint64>(0, answer.size - to.toLongLong()) : from.toLongLong();
    const qint64 end = isPart && !from.isEmpty() && !to.isEmpty() ? std::min(answer.size, to.toLongLong() + 1) : answer.size;
    const bool isEmpty = isPart && first >= end;
    MHD_Response *const response = isEmpty
        ? MHD_create_response_from_buffer(0, nullptr, MHD_RESPMEM_PERSISTENT)
        : MHD_create_response_from_callback(end < 0 ? MHD_SIZE_UNKNOWN : quint64(end - first), 256 * 1024, Transfer::read,
                                            new Transfer{answer, first, {}}, Transfer::end);
    MHD_add_response_header(response, "Content-Type", answer.type.isEmpty() ? "application/octet-stream" : answer.type.constData());
    if (isPart)
        MHD_add_response_header(response, "Content-Range", ("bytes " + (isEmpty ? "*" : QByteArray::number(first) + '-' + QByteArray::number(end - 1))
                                                            + '/' + QByteArray::number(answer.size)).constData());
    return send(connection, isEmpty ? 416 : isPart ? 206 : answer.status, response);
}

}

extern "C" Q_DECL_EXPORT quint16 startLocalServer(Answerer answerer)
{
    // The port stays 0, so the system picks a free one, which is asked for below. The result is 0
    // when the daemon doesn't start.
    sockaddr_in here{};
    here.sin_family = AF_INET;
    here.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    MHD_Daemon *const daemon = MHD_start_daemon(         // for good, like its threads
        MHD_USE_THREAD_PER_CONNECTION | MHD_USE_INTERNAL_POLLING_THREAD | MHD_USE_POLL | MHD_USE_ITC, 0, nullptr, nullptr, serve,
        new Answerer(std::move(answerer)), MHD_OPTION_SOCK_ADDR, &here,
        MHD_OPTION_CONNECTION_LIMIT, 64u, MHD_OPTION_CONNECTION_TIMEOUT, 3u,            // any user of the machine may connect
        MHD_OPTION_END);
    return daemon ? MHD_get_daemon_info(daemon, MHD_DAEMON_INFO_BIND_PORT)->port : 0;
}
