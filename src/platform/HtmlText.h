#pragma once
#include <QString>

// The text that HTML shows: without tags and comments, with the usual entities read.
QString plainTextFromHtml(const QString &html);
