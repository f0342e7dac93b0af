#pragma once
#include "BaseKit/Addresses.h"
#include "NetworkModel/JsonHttpOperation.h"
#include <QRegularExpression>
#include <QTest>

// For tests that call the service: be its delegate, start a call and wait for what it answers.
class Answers : public JsonHttpOperationDelegate
{
protected:
    QVariant answer(const OperationPtr &operation)
    {
        operation->enableCache = false;                 // the service's answer, not a kept one
        m_awaited = operation;
        m_answer = {};
        operation->delegate = this;
        operation->startOperation();
        if (!QTest::qWaitFor([&] { return !m_awaited; }, 10000))
            qWarning("no answer from %s", qPrintable(operation->request.url.path()));
        return m_answer;
    }
    template<class Envelope>
    std::shared_ptr<Envelope> reply(const OperationPtr &operation)     // an empty one when the answer is none
    {
        const auto mapped = record<Envelope>(answer(operation));
        return mapped ? mapped : std::make_shared<Envelope>();
    }

    // The path of a call and what it sends beside the parameters of all calls: "v1/media order=1 typeId=2".
    static QString asked(const OperationPtr &operation)
    {
        static const QRegularExpression field(R"~(name="([^"]*)"\r\n\r\n(.*?)\r\n--)~", QRegularExpression::DotMatchesEverythingOption);
        QVariantMap sent = parameters(operation->request.url);
        const QString form = QString::fromUtf8(operation->request.body);
        for (auto found = field.globalMatch(form); found.hasNext();) {
            const QRegularExpressionMatch match = found.next();
            sent.insert(match.captured(1), match.captured(2));
        }
        for (const QString &name : ZoderiJsonHttpOperation::addDefaultParams({}).keys())
            sent.remove(name);
        QStringList words{operation->request.url.path().sliced(1)};
        for (const auto &[name, value] : sent.asKeyValueRange())
            words << name + u'=' + value.toString();
        return words.join(u' ');
    }

private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &) override
    {
        if (sender != m_awaited)
            return;
        m_awaited = nullptr;
        m_answer = object;
    }
    std::shared_ptr<JsonHttpOperation> m_awaited;
    QVariant m_answer;
};
