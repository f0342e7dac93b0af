#include "MoviePlayerView/Widgets/ADPlay/ADRequest.h"
#include "BaseKit/FailureRecord.h"
#include "NetworkModel/CDNErrorCode.h"
#include "StatisticsModel/OrvoStatisticsConn.h"
#include "Vast/VideoAd.h"
#include "platform/Log.h"

constexpr double patience = 5;                          // seconds

void ADRequest::start(const QVariantMap &fields, std::function<void(bool)> answer)
{
    adTemplate = nullptr;
    m_answer = std::move(answer);
    const QUrl server(VideoAd::baseURL());
    send(First, m_method == "GET" ? HttpManager().request(m_method, server, fields, HttpManager::Form)
                                  : HttpManager().multipartRequest(m_method, server, fields, {}));
}

void ADRequest::send(Step step, const HttpRequest &request)
{
    m_step = step;
    m_operation = std::make_shared<HttpOperation>(request);
    m_operation->request.timeout = m_operation->request.limit = patience;      // the film waits
    m_operation->request.maximumBody = XmlDocument::maximumSize;
    m_operation->success = [this](const std::shared_ptr<HttpOperation> &done, const QByteArray &body) {
        received(*done, body);
    };
    m_operation->failure = [this](const std::shared_ptr<HttpOperation> &done, const Error &error) { failed(*done, error); };
    m_queue.add(m_operation);
}

bool ADRequest::cancel()
{
    if (!m_operation)
        return false;
    const auto operation = std::exchange(m_operation, {});
    operation->success = {};
    operation->failure = {};
    operation->cancel();
    const Error cancelled{urlErrorDomain, UrlErrorCancelled, QStringLiteral("cancelled"), {}};
    const auto [code, description] = CDNErrorCode::getErrorDesWithStep(1, cancelled);
    if (m_reports)
        report(*operation, {}, code, cancelled, description);
    return true;
}

void ADRequest::received(const HttpOperation &operation, const QByteArray &body)
{
    const HttpResponse &response = operation.response();
    const QByteArray type = m_step == First ? "text/html" : "text/xml";
    if (m_reports && response.header("Content-Type").split(';').first().trimmed().toLower() != type)
        return failed(operation, {urlErrorDomain, UrlErrorBadServerResponse, QStringLiteral("not ") + QLatin1String(type), {}});
    if (m_reports && m_step == First)
        OrvoStatisticsConn::postADData({}, false);

    const auto refuse = [&](const QString &code, const QString &qualityCode, const QString &reason) {
        report(operation, code, qualityCode, {{}, 0, reason, {}});
        end(false);
    };
    if (!body.toLower().contains("</vast>"))
        return refuse(QStringLiteral("006"), QStringLiteral("102000"), QStringLiteral("no ad document"));
    if (response.status != 200) {
        const QString status = QString::number(response.status);
        return refuse(status, QStringLiteral("101") + status, QStringLiteral("status ") + status);
    }
    Error error;
    const auto found = DVVideoAdServingTemplate::initWithData(body, &error);
    if (!found)
        return refuse(QStringLiteral("004"), QStringLiteral("102000"), error.description + u' ' + error.reason);
    if (adTemplate) {                                   // the document that led here sets the terms
        found->netTimeout = adTemplate->netTimeout;
        found->MidRollPreTime = adTemplate->MidRollPreTime;
    }
    adTemplate = found;
    if (m_reports)
        reportFound(operation.request.url);
    const auto wrapper = found->ads.isEmpty() ? nullptr : std::dynamic_pointer_cast<DVWrapperVideoAd>(found->ads.first());
    if (m_step == First && found->vipNoAd != 1 && wrapper)
        follow(wrapper->URL);
    else
        end(true);
}

void ADRequest::reportFound(const QUrl &url) const
{
    ADReports::postPlayQuality(QString::number(m_step), QStringLiteral("0"), url);
    const QString counts = QStringLiteral("VideoId:%1,ADCount:%2,MidAdCount:%3,ImageAdCount:%4")
                               .arg(m_reports->videoID())
                               .arg(adTemplate->ads.size())
                               .arg(adTemplate->midAds.size())
                               .arg(adTemplate->imageAds.size());
    if (m_step == First)
        LogInfo("getAdVASTFirst->Success,", counts);
    else
        LogInfo("getVASTAdSecond->Success,", counts);
}

void ADRequest::follow(const Url &url)
{
    if (m_reports)
        LogInfo("getVASTAdSecond|", QStringLiteral("VideoID:%1,Url:%2").arg(m_reports->videoID()).arg(url.toString()));
    HttpRequest request;
    request.url = url;
    send(Second, request);
}

void ADRequest::failed(const HttpOperation &operation, const Error &error)
{
    const int status = operation.response().status;
    if (status != 0 && status != 200 && !m_reports)
        return received(operation, operation.response().body);
    if (status == 0) {
        const auto [code, description] = CDNErrorCode::getErrorDesWithStep(1, error);
        report(operation, QStringLiteral("002"), code, error, description);
    } else if (status == 200) {
        report(operation, QStringLiteral("002"), QStringLiteral("102000"), error);
    } else {
        report(operation, QString::number(status), QStringLiteral("101%1").arg(status), error);
    }
    end(false);
}

void ADRequest::report(const HttpOperation &operation, const QString &code, const QString &qualityCode,
    const Error &error, const QString &ex)
{
    const QUrl &url = operation.request.url;
    if (m_reports) {
        m_reports->postADMonitorWithResult(QStringLiteral("1"), adTemplate.get());
        ADReports::postPlayQuality(QString::number(m_step), QStringLiteral("-1"), url, qualityCode,
            ex.isEmpty() ? ex : QStringLiteral("es=") + ex);
        if (error.code == UrlErrorConnectionLost || error.code == UrlErrorCancelled)
            return;
    }
    const QString step = m_step == First ? QStringLiteral("AD First request!") : QStringLiteral("AD Second request!");
    publishRecordNotification(QStringLiteral("08.100") + code,
        QStringLiteral("____param:%1____response:%2____errorMessage:%3____errorDesc:%4")
            .arg(url.toString(QUrl::FullyEncoded), reportedBody(operation.response().body), error.description, step),
        false);
    if (!m_reports)
        return;
    m_reports->postADException(QStringLiteral("50.100") + code, step + QStringLiteral(" : ") + error.description,
                              url.toString(QUrl::FullyEncoded), 0, nullptr);
    LogError("getAdVAST->Fail,", QStringLiteral("VideoId:%1,errorCode:%2,errorMsg:%3,errorDesc:%4")
                                     .arg(QString::number(m_reports->videoID()), code, error.description, step));
}

void ADRequest::end(bool found)
{
    m_operation = nullptr;
    if (const auto answer = std::exchange(m_answer, {}))       // it may start the next request or end this one's owner
        answer(found);
}
