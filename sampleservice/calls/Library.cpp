#include "Calls.h"
#include "Reply.h"
#include "Titles.h"

// "typeId" is a kind of title, 0 or none all of them; of shows it lists the issues. "order" 1 puts the best first, 2
// the newest. Every filter section's name is a fact of the title.
Response mediaLibrary(const Request &request)
{
    const qint64 kind = request.number("typeId");
    QList<const Title *> found;
    for (const Title &title : titles()) {
        const auto fits = [&](const char *fact) {
            const QString wanted = request[fact];
            return wanted.isEmpty() || wanted == "-1" || title.facts[fact].toVariant().toString() == wanted;
        };
        if ((kind == 0 || title.kind == kind) && fits("region") && fits("genre") && fits("year")
            && (request["member"] != "1" || title.isForMembers()))
            found.append(&title);
    }
    if (const qint64 order = request.number("order"); order == 1 || order == 2) {
        std::ranges::stable_sort(found, std::ranges::greater(),
            [&](const Title *title) { return title->facts[order == 1 ? "score" : "year"].toDouble(); });
    }
    QJsonArray videos;
    for (const Title *title : found) {
        const bool isUpright = title->isFilm || title->kind == 2 || title->kind == 7;      // as the application shows them
        for (int episode = title->hasIssues ? title->episodes : 1; episode >= 1; --episode) {
            videos.append(QJsonObject{
                {"videoId", title->videoId(episode)},
                {"name", title->episodeName(title->hasIssues ? episode : 1).section(' ', 0, title->hasIssues ? -1 : 0)},
                {"desc", title->facts["desc"]},
                {"image", isUpright ? title->poster() : title->still(episode)},
                {"categoryId", title->kind},
                {"tag", title->hasIssues ? QString("第%1期").arg(episode) : title->updateText()},
                {"icon", title->access(episode).isEmpty() ? "" : "{service}/pictures/icon/vip.png"},
            });
        }
    }
    return success(page(videos, request));
}
