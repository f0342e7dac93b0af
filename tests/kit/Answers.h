#pragma once
#include "BaseKit/Addresses.h"
#include "NetworkModel/JsonHttpOperation.h"
#include <QTest>

// For tests that call the service: be its delegate, start a call and wait for what it answers.
class Answers : public JsonHttpOperationDelegate
{
protected:
    QVariant answer(const OperationPtr &operation)
    {
        const int before = m_answers;
        m_last = {};
        operation->startOperation();
        if (!QTest::qWaitFor([&] { return m_answers > before; }, 10000))
            qWarning("no answer from %s", qPrintable(operation->request.url.path()));
        return m_last;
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
        const QString query = operation->request.body.isEmpty() ? operation->request.url.query(QUrl::FullyEncoded)
                                                                : QString::fromUtf8(operation->request.body);
        QVariantMap sent = parameters(u'?' + query);
        for (const QString &name : ZoderiJsonHttpOperation::addDefaultParams({}).keys())
            sent.remove(name);
        QStringList words{operation->request.url.path().sliced(1)};
        for (const auto &[name, value] : sent.asKeyValueRange())
            words << name + u'=' + value.toString();
        return words.join(u' ');
    }

private:
    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &, const QVariant &object, const Error &) override
    {
        ++m_answers;
        m_last = object;
    }
    int m_answers = 0;
    QVariant m_last;
};
