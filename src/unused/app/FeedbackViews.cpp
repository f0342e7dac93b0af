/*
 * Prepares feedback messages for display and covers a view while they load. A message's text
 * becomes markup in which web addresses, mail addresses and numbers are links, and a tapped link
 * goes to another application. The cover takes itself away after a fixed time if nobody calls
 * `hid` before.
 */
#include "unused/app/FeedbackViews.h"
#include "BaseKit/Value.h"
#include "UIHelpper/Views/Face.h"
#include "platform/Device.h"
#include "platform/OtherApps.h"
#include "platform/RunLoop.h"
#include "platform/Url.h"
#include <QFontMetricsF>
#include <QRegularExpression>

static QString withDetectedLinks(const QString &plain)
{
    // The first alternative that fits wins, so digits inside a web address don't become a number
    // link. A number takes 7 to 20 characters: "123-4567" is linked, "12345" is not.
    static const QRegularExpression detected("(https?://[!#-;=?-~]+)|([\\w.+-]{1,64}@[\\w-]+(?:\\.[\\w-]+)+)|(\\d[\\d-]{5,18}\\d)");
    QString markup;
    qsizetype copied = 0;
    // The search runs on the plain text and each piece is escaped afterwards; escaping first would
    // put entities such as "&amp;" into the matches.
    for (const QRegularExpressionMatch &match : detected.globalMatch(plain)) {
        const QString found = match.captured().toHtmlEscaped();
        const QString scheme = match.hasCaptured(1) ? "" : match.hasCaptured(2) ? "mailto:" : "tel:";
        markup += plain.mid(copied, match.capturedStart() - copied).toHtmlEscaped() + "<a href=\"" + scheme + found + "\">" + found + "</a>";
        copied = match.capturedEnd();
    }
    return "<span style=\"white-space: pre-wrap\">" + markup + plain.mid(copied).toHtmlEscaped() + "</span>";
}

void FeedBackTableViewCell::configUIWithDictionary(const QVariantMap &message)
{
    // An empty message leaves the cell as it was.
    if (message.isEmpty())
        return;
    isReply = text(message["type"]) == "dev_reply";
    msgTextView = withDetectedLinks(text(message["content"]));
}

QSizeF FeedBackTableViewCell::textSizeWithText(const QString &text)
{
    QFont font;
    font.setPixelSize(15);
    // The text wraps within the screen's width less 155, so a screen 375 wide leaves 220.
    const QRectF room(0, 0, Device::screenSize().width() - 155, 10000);
    return QFontMetricsF(font).boundingRect(room, Qt::TextWrapAnywhere, text).size().boundedTo(room.size());
}

void FeedBackTableViewCell::openLink(const QString &link) { OtherApps::open(urlFromText(link)); }

FeedbackLoadingView::FeedbackLoadingView(QObject *coveredView) : QObject(coveredView)
{
    if (coveredView)
        coverView(coveredView, this);
    DelayedCalls::after(5, this, "hid", [this] { hid(); });
}

void FeedbackLoadingView::hid() { removeCover(this); }
