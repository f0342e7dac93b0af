#pragma once
#include "platform/RunLoop.h"
#include <QHash>
#include <memory>

class TextInputField;

// The rules of both inputs of bullet comments.
namespace BarrageWriting {
bool mayBegin(TextInputField *input, int loginTag);     // a guest gets the login page
// The Send key. The text stays when it is too long, or when `take` says that it has gone nowhere. When it `failed` on its
// way, it is `unsent`, and stands in the next empty input that its user taps, upright or in full screen.
using Texts = QHash<QString, QString>;                  // by user
inline auto unsent = std::make_shared<Texts>();         // others for each activity: what fails later belongs to its own
using Take = std::function<bool(const QString &text, const Call &failed)>;
void send(TextInputField *input, const Take &take);
}
