#include "platform/Url.h"
#include <QHash>
#include <QRegularExpression>
#include <mutex>

namespace {
// A `QUrl` has no room for its spelling, so the few that it respells are noted here, by the data that its copies share.
// The note holds a copy itself: whoever changes another gets new data, and with them the usual spelling.
struct Spellings
{
    struct Note { QUrl url; QByteArray spelled; };

    static const void *keyOf(QUrl url) { return url.data_ptr(); }

    void add(const QUrl &url, const QByteArray &spelled)
    {
        const std::lock_guard guard(mutex);
        if (notes.size() >= crowded) {
            notes.removeIf([](auto note) { return note->url.isDetached(); });       // nobody else has it any more
            crowded = 2 * notes.size() + 64;
        }
        notes.insert(keyOf(url), {url, spelled});
    }

    QByteArray of(const QUrl &url)
    {
        const std::lock_guard guard(mutex);
        return notes.value(keyOf(url)).spelled;
    }

    std::mutex mutex;
    QHash<const void *, Note> notes;
    qsizetype crowded = 0;
};
}

static Spellings &spellings()
{
    static auto *const all = new Spellings;             // transfers may run to the very end
    return *all;
}

static QString withStraySignsEscaped(const QString &text)
{
    static const QRegularExpression straySign(QStringLiteral("%(?![0-9A-Fa-f]{2})"));
    QString address = text.trimmed();
    return address.contains(u'%') ? address.replace(straySign, QStringLiteral("%25")) : address;
}

static void noteSpelling(const QUrl &url, const QString &text, const QUrl &base)
{
    if (!url.isValid() || url.host().isEmpty() || (!text.contains(u'%') && spellings().of(base).isEmpty()))
        return;
    static const QRegularExpression parts(QStringLiteral("^(?:[A-Za-z][A-Za-z0-9+.-]*:)?(?://[^/?#]*)?([^?#]*)([^#]*)"));
    const QRegularExpressionMatch match = parts.match(text);
    const auto part = [&](int n) { return QUrl::toPercentEncoding(match.captured(n), "!$&'()*+,/:;=?@[]").replace("%25", "%"); };
    const QByteArray path = part(1), query = part(2), usual = url.toEncoded(QUrl::RemoveFragment);
    const QByteArray server = url.toEncoded(QUrl::RemovePath | QUrl::RemoveQuery | QUrl::RemoveFragment);
    QByteArray folder = addressToSend(base).split('#').first().split('?').first();
    folder.truncate(folder.lastIndexOf('/') + 1);
    // A path from the root, one from the base's folder, or one that was tidied.
    for (const QByteArray &start : {server + path, folder + path, url.toEncoded(QUrl::RemoveQuery | QUrl::RemoveFragment)}) {
        const QByteArray spelled = start + query;
        if (spelled == usual)
            return;
        if (QUrl::fromEncoded(spelled).toEncoded() == usual)
            return spellings().add(url, spelled + url.toEncoded().mid(usual.size()));
    }
}

QUrl urlFromText(const QString &text) { return urlFromText(text, {}); }

QUrl urlFromText(const QString &text, const QUrl &base)
{
    const QString address = withStraySignsEscaped(text);
    QUrl url(address, QUrl::TolerantMode);
    if (!base.isEmpty() && (url.isValid() || address.isEmpty()))    // of a broken one, `resolved` would keep what it could read
        url = base.resolved(url);
    noteSpelling(url, address, base);
    return url;
}

QByteArray addressToSend(const QUrl &url)
{
    const QByteArray spelled = spellings().of(url);
    return spelled.isEmpty() ? url.toEncoded() : spelled;
}
