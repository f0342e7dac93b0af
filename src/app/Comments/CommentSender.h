#pragma once
#include "NetworkModel/JsonHttpOperation.h"
#include <QPointer>
#include <optional>

class TextInputField;

// Posts comments and says in a toast what became of each. Every post runs to its end, also when the sender goes.
class CommentSender : public JsonHttpOperationDelegate
{
public:
    static bool isLongEnough(TextInputField *input);    // tells the viewer when it isn't

    // `didSucceed` is given the text that was accepted.
    explicit CommentSender(std::function<void(const QString &content)> didSucceed) : m_didSucceed(std::move(didSucceed)) {}
    // `commentId` is the comment that is answered.
    void post(const QString &videoId, const std::optional<QString> &commentId, const QString &content, QObject *toastView);

    void didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error) override;

private:
    struct Post { QString content; QPointer<QObject> toastView; };
    QHash<const JsonHttpOperation *, Post> m_posts;     // on their way
    std::function<void(const QString &)> m_didSucceed;
};
