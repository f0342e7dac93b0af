#pragma once

class QQmlEngine;

// What every window needs before it loads its first file: where the looks are, the pictures, the text.
void prepareLooks(QQmlEngine &engine);
