#pragma once
#include "platform/Error.h"

// What all players tell the collectors in the same words.
namespace PlayReports {

// How a step on the way to the picture went: event "1" is the source request, "3" the stream; status "0" or "-1".
struct Quality
{
    const char *event, *status;
    QString url, code, ex;
    const char *level = "1";
    bool isOpening() const { return qstrcmp(event, "1") == 0; }
};
// `kind` is "0" for films and "1" for what is live. An opening has no definition.
void postPlayQuality(const Quality &step, const char *kind, const QString &sourceId, const QString &cdnType, int definition);
QString failureText(const Error &error);                // the `ex` of a stream that can't be loaded
QString stallCode(const Error &error);                  // of a stream that broke while it played

bool isLoaded(int oldState, int newState);              // of the player: a load has ended, and neither failed nor was called off
void reportMissingSources();
void postPageView(const char *number, const QString &pageId, const QString &cid, const QString &plid);

}
