#pragma once
#include <QString>
#include <functional>
#include <optional>

class TextInputField;

namespace CommentSender {
bool isLongEnough(TextInputField *input);               // tells the viewer when it isn't

// Says in a toast what became of the comment. `commentId` is the one that is answered. The post runs to its end, also when
// the sender goes.
void post(const QString &videoId, const std::optional<QString> &commentId, const QString &content,
          std::function<void()> didSucceed, std::function<void()> didFail = [] {});
}
