#pragma once

struct AVFormatContext;

// FFmpeg opens what a playlist names by any protocol that the web ones are built of (tcp, tls, a proxy's tunnel), and all
// through the first address's proxy. Behind this gate it opens only web addresses, each through its own.
void putGateBefore(AVFormatContext &reader);            // on the reader's thread, once it has opened its playlist
