#pragma once
#include <QString>
#include <functional>

class TextInputField;

// The rules of both inputs of bullet comments.
namespace BarrageWriting {
bool mayBegin(int loginTag);                            // a guest gets the login page
// The Send key. The text stays when it is too long, or when `take` says that it has gone nowhere.
void send(TextInputField *input, const std::function<bool(const QString &)> &take);
}
