#include "BaseKit/Addresses.h"
#include <QRegularExpression>
#include <mutex>

namespace {
// Those of former users, too: their requests may still fail. Never destroyed, since threads may outlast `main`.
struct SecretTickets
{
    std::mutex lock;
    QStringList spellings;
};
SecretTickets &secretTickets()
{
    static auto *const all = new SecretTickets;
    return *all;
}
}

void keepTicketSecret(const QString &ticket)
{
    // A few characters can't be told from ordinary text, and the word itself stands for an empty review ticket.
    if (ticket.size() < 6 || ticket == u"ticket")
        return;
    const QString inAddress = QString::fromLatin1(QUrl::toPercentEncoding(ticket));
    const QString inInnerAddress = QString::fromLatin1(QUrl::toPercentEncoding(inAddress));
    SecretTickets &secret = secretTickets();
    const std::lock_guard guard(secret.lock);
    for (const QString &spelling : {ticket, inAddress, inInnerAddress})
        if (!secret.spellings.contains(spelling))
            secret.spellings << spelling;
}

QString withoutTicket(const QString &text)
{
    QString blanked = text;
    SecretTickets &secret = secretTickets();
    {
        const std::lock_guard guard(secret.lock);
        for (const QString &spelling : secret.spellings)
            blanked.remove(spelling, Qt::CaseInsensitive);      // as the digits of escapes may be
    }
    // Reports join their parts with "____name:".
    static const auto *const named = new QRegularExpression(
        QStringLiteral(R"((?<!\w)ticket(?:=|"\s*:\s*")\K[^&#\s"'<>_]*+(?:_(?!___)[^&#\s"'<>_]*+)*+)"), QRegularExpression::CaseInsensitiveOption);
    return blanked.remove(*named);
}
