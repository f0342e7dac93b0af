#pragma once
#include "platform/RunLoop.h"

class TextInputField;

// The rules of both inputs of bullet comments.
namespace BarrageWriting {
bool mayBegin(int loginTag);                            // a guest gets the login page
// The Send key. The text stays when it is too long, or when `take` says that it has gone nowhere; when it `failed` on its
// way, it comes back.
using Take = std::function<bool(const QString &text, const Call &failed)>;
void send(TextInputField *input, const Take &take);
}
