#pragma once
#include <QJsonArray>
#include <QJsonObject>

// A card as pages.json writes it, with all that a page needs to show and to open it. It is the id of a title, a live
// item or a page, or a word and what it points at ("star 1", "library 3", "channel 2", "web activity", "app", "" for
// nothing); or an object with that under "id" and what it says differently.
QJsonObject card(const QJsonValue &written);
QJsonArray sections(const QJsonArray &written);
