#pragma once
#include <QUrl>
#include <QVariantMap>

// Links of the application's own schemes, their names in any letter case:
//     zoderi://player?videoId=7
//     zoderi://concertPlayer?activityId=7       with "isNeedPay=1" a paid one, with a "type" other than 0 an anchor's room
//     zoderi://webview?url=https%3A%2F%2F...    only from outside

// Says where the viewer came from: the play source "VS7" and the page-view source "PS7".
void countAs(const char *code);

// What leads to a player: a code for the play and page-view sources of a video, and one for those of a live room.
struct LinkSource { const char *video, *live; };
inline constexpr LinkSource fromWebPage{"10", "12"}, fromOutside{"13", "14"};

// Makes way for the player that the link names and opens it. Any other link with an id only makes way.
void openPlayerLink(const QUrl &link, LinkSource source);

// A link that came from another program; it is reported.
void openAppLink(const QString &link);

// A message that the viewer has tapped.
void openPushedPage(const QVariantMap &payload);
