#include "platform/DownloadRequest.h"

DownloadRequest::DownloadRequest(const HttpRequest &request, const QString &temporaryFile, int retriesOnTimeout)
    : m_request(request), m_temporaryFile(temporaryFile), m_retriesLeft(retriesOnTimeout)
{
    start();
}

void DownloadRequest::start()
{
    m_statusCode = 0;
    m_transfer = std::make_unique<FileTransfer>(m_request, m_temporaryFile);
    connect(m_transfer.get(), &FileTransfer::answered, this, [this](const HttpResponse &response, qint64 offset, qint64 total) {
        m_statusCode = response.status;
        emit answered(response, offset, total);
    });
    connect(m_transfer.get(), &FileTransfer::progressed, this, &DownloadRequest::progressed);
    connect(m_transfer.get(), &FileTransfer::ended, this, &DownloadRequest::transferEnded);
}

void DownloadRequest::transferEnded(Error error)
{
    m_transfer.reset();
    if (error.code == UrlErrorTimedOut && m_retriesLeft-- > 0)
        start();
    else
        emit ended(error);
}

void DownloadRequest::cancel()
{
    if (m_transfer)
        transferEnded({errorDomain, cancelledCode, QStringLiteral("The request was cancelled."), {}});
}
