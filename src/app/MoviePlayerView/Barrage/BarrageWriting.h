#pragma once
#include "platform/RunLoop.h"

class TextInputField;

// The rules of both inputs of bullet comments.
namespace BarrageWriting {
bool mayBegin(int loginTag);                            // a guest gets the login page
// The Send key. What is too long stays; what `take` refuses, or what `failed` on its way, comes back into the empty input.
using Take = std::function<bool(const QString &text, const Call &failed)>;
void send(TextInputField *input, const Take &take);
}
