#pragma once
#include "MoviePlayerView/Widgets/ADPlay/ADReports.h"
#include "platform/Http.h"

// Asks for the ads of a video. The answer may lead to another document, whose ads count then. What fails is reported.
class ADRequest
{
public:
    // Without `reports` it tells of nothing but its failures, and reads a reply of any type.
    ADRequest(const QByteArray &method, ADReports *reports) : m_method(method), m_reports(reports) {}
    ~ADRequest() { cancel(); }
    void start(const QVariantMap &fields, std::function<void(bool found)> answer);
    bool cancel();                                      // true: one was on its way; it is reported, nobody is answered

    std::shared_ptr<DVVideoAdServingTemplate> adTemplate;      // the last document that was read; none at the start

private:
    enum Step { First = 1, Second = 2 };
    void send(Step step, const HttpRequest &request);
    void received(const HttpOperation &operation, const QByteArray &body);
    void failed(const HttpOperation &operation, const Error &error);
    void reportFound(const QUrl &url) const;
    void follow(const Url &url);
    void report(const HttpOperation &operation, const QString &code, const QString &qualityCode, const Error &error,
        const QString &ex = {});
    void end(bool found);

    const QByteArray m_method;
    ADReports *const m_reports;
    std::function<void(bool)> m_answer;
    std::shared_ptr<HttpOperation> m_operation;
    Step m_step = First;
    HttpQueue m_queue;
};
