/*
 * Takes the markup out of HTML by pattern, without parsing it, and then reads a fixed set of
 * entities; others stay as they are.
 */
#include "platform/HtmlText.h"
#include <QRegularExpression>

QString plainTextFromHtml(const QString &html)
{
    // A tag needs a letter right behind its bracket, so "1 < 2" stays.
    static const QRegularExpression markup(QStringLiteral("<!--.*?-->|</?[A-Za-z][^<>]*>|<![A-Za-z][^<>]*>"),
                                           QRegularExpression::DotMatchesEverythingOption);
    static const std::pair<QLatin1String, QLatin1String> entities[] = {
        {QLatin1String("&nbsp;"), QLatin1String(" ")}, {QLatin1String("&lt;"), QLatin1String("<")},
        {QLatin1String("&gt;"), QLatin1String(">")}, {QLatin1String("&quot;"), QLatin1String("\"")},
        {QLatin1String("&#39;"), QLatin1String("'")}, {QLatin1String("&apos;"), QLatin1String("'")},
        {QLatin1String("&amp;"), QLatin1String("&")},   // last, so that nothing is read twice
    };
    // Markup goes before entities are read: "&lt;b&gt;" must end as the visible text "<b>", not be
    // removed as a tag.
    QString shown = html;
    shown.remove(markup);
    for (const auto &[entity, character] : entities)
        shown.replace(entity, character);
    return shown;
}
