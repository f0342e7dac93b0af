#pragma once
#include "platform/PlaylistFetch.h"
#include <QByteArrayList>
#include <optional>

// FFmpeg 5.1 loses its way when it seeks in a playlist with seams or with MP4 fragments, but it plays either from its
// beginning. So such a film is opened anew, from a playlist that begins with the wanted segment.
class PlaylistRest
{
public:
    struct Cut
    {
        QByteArray text;                                // its addresses are whole
        double start;                                   // the film's second at which it begins
    };

    static inline PlaylistClient client{};

    // `fetched` is called once, in a later turn, whatever came of it.
    PlaylistRest(const QUrl &playlist, std::function<void()> fetched);
    bool isFetching() const { return bool(m_fetched); }
    bool hasFailed() const { return !isFetching() && m_lines.isEmpty(); }
    std::optional<Cut> from(double seconds) const;      // none: not to be had, endless, or its sound is a playlist apart

private:
    void fetch(const QUrl &url, bool mayBeMaster);

    std::function<void()> m_fetched;
    QUrl m_base;
    QByteArrayList m_lines;
    std::shared_ptr<void> m_transfer;
};
