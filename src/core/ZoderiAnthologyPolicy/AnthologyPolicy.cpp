/*
 * Chooses the video id that a card opens by walking a chain of questions. Each create function
 * builds one question, and an outcome either gives an id or builds and asks the next, so a later
 * question exists only once it is reached. The way leads from the category through the stored
 * record (unfinished, next allowed, next known) to the card's own list of episodes. The questions
 * share both play infos and `policyType`, which the first sets and a later one reads, so their
 * order matters. The categories are one list for the whole process, replaced as a whole.
 */
#include "ZoderiAnthologyPolicy/AnthologyPolicy.h"
#include "ServiceApi/Template.h"

constexpr qint64 movesOn = 2;                           // the bit of `policyType` that allows a next episode

QString AnthologySubPolicy::excutePolicy() const
{
    try {
        // A question without a match or success block counts as answered with no.
        if (matchBlock && successBlock && matchBlock())
            return successBlock();
        return failureBlock ? failureBlock() : QString();
    } catch (const std::exception &) {
        // An exception in the match doesn't lead to the failure block: the result is empty at
        // once. A nested question catches its own, so the outer one just passes on the empty text.
        return {};
    }
}

static AnthologyPolicy::ApplyTypes &rootIds()
{
    static AnthologyPolicy::ApplyTypes covered;
    return covered;
}

void AnthologyPolicy::saveRootIdConfig(const ApplyTypes &applyTypes) { rootIds() = applyTypes; }
const AnthologyPolicy::ApplyTypes &AnthologyPolicy::getRootIds() { return rootIds(); }

static std::shared_ptr<APApplyType> applyType(const QVariant &rootId)
{
    // A missing id matches no category, not even an entry that lacks one too. With two entries of
    // the same id the first wins.
    if (isPresent(rootId))
        for (const auto &type : std::as_const(rootIds()))
            if (isPresent(type->rootId) && integer(type->rootId) == integer(rootId))
                return type;
    return nullptr;
}

bool AnthologyPolicy::enableRootIdPolicy(const QVariant &rootId) { return applyType(rootId) != nullptr; }

bool AnthologyPolicy::enableApplyPolicyScope(qint64 scope, const QVariant &rootId)
{
    const auto type = applyType(rootId);
    // Both are bit masks and one common bit is enough: a stored 6 asked for 2 gives 2, so yes;
    // asked for 1 it gives 0, so no.
    return type && (integer(type->scope) & scope);
}

AnthologyPolicy::AnthologyPolicy(const PlayVideoInfo &willPlayVideoInfo, const PlayVideoInfo &localPlayVideoInfo)
    : willPlayVideoInfo(willPlayVideoInfo), localPlayVideoInfo(localPlayVideoInfo), policy(createEnableRootIdPolicy())
{
}

AnthologySubPolicy AnthologyPolicy::createEnableRootIdPolicy()
{
    // The match also keeps the category's policy for createPlayNextPolicy(), which would otherwise
    // see the initial 0 and refuse every next episode.
    const auto isCovered = [this] {
        const auto type = applyType(willPlayVideoInfo->rootId);
        if (type)
            policyType = integer(type->policy);
        return type != nullptr;
    };
    return {isCovered, [this] { return createHaveLocalPlayVideoInfoPolicy().excutePolicy(); }, [this] { return recommended(); }};
}

AnthologySubPolicy AnthologyPolicy::createHaveLocalPlayVideoInfoPolicy()
{
    // Tests for valid, not for present: an invalid id means there is no row, while a null one
    // comes from a row without that value.
    return {[this] { return localPlayVideoInfo->videoId.isValid(); },
            [this] { return createPlayCompletedPolicy().excutePolicy(); }, [this] { return recommended(); }};
}

AnthologySubPolicy AnthologyPolicy::createPlayCompletedPolicy()
{
    // Only a stored 0 means unfinished. A missing value is treated like a finished episode and
    // leads on to the next one.
    const auto isUnfinished = [this] {
        const QVariant &ended = localPlayVideoInfo->currentAntholoyEnded;
        return isPresent(ended) && integer(ended) == 0;
    };
    return {isUnfinished, [this] { return text(localPlayVideoInfo->currentAnthologyVideoId); },
            [this] { return createPlayNextPolicy().excutePolicy(); }};
}

AnthologySubPolicy AnthologyPolicy::createPlayNextPolicy()
{
    // A policy of 3 has the bit (3 & 2 = 2), a policy of 1 has not, and then the card's
    // recommendation stands.
    return {[this] { return (policyType & movesOn) != 0; },
            [this] { return createExistLocalNextAnthologyPolicy().excutePolicy(); }, [this] { return recommended(); }};
}

AnthologySubPolicy AnthologyPolicy::createExistLocalNextAnthologyPolicy()
{
    const QString next = text(localPlayVideoInfo->nextAnthologyVideoId);
    return {[next] { return !next.isEmpty(); }, [next] { return next; },
            [this] { return createNewVideoListIsEmptyPolicy().excutePolicy(); }};
}

using Episode = std::shared_ptr<UpdateListItem>;

// Its entries are records or plain dictionaries.
static QList<Episode> episodes(const PlayVideoInfoModel &card)
{
    const SafeArrayPtr locked = record<YRSafeMutableArray>(card.updateVideoList);
    QList<Episode> found;
    // A list of neither kind yields no episodes, and entries of another type are left out, so the
    // result can be shorter than the card's list.
    for (const QVariant &entry : locked ? locked->copy() : card.updateVideoList.toList()) {
        const RecordPtr object = record<DynamicCodingJsonData>(entry);
        if (!object && entry.typeId() != QMetaType::QVariantMap)
            continue;
        found << std::make_shared<UpdateListItem>();
        found.last()->decode(object ? object->toDictionary() : entry.toMap());
    }
    return found;
}

// Whether an episode comes before a position in the series (below 0), there, or after it. Texts that are no numbers
// go by their characters.
static int compare(const Episode &episode, qint64 position)
{
    const QString index = text(episode->index);
    bool isNumber = false;
    const double number = index.toDouble(&isNumber);
    // Compared as fractions, so "3.5" comes after 3 and isn't taken for it. An empty index is no
    // number and sorts before every position.
    return isNumber ? (number > position) - (number < position) : index.compare(QString::number(position));
}

AnthologySubPolicy AnthologyPolicy::createNewVideoListIsEmptyPolicy()
{
    const bool isEmpty = episodes(*willPlayVideoInfo).isEmpty();
    return {[isEmpty] { return isEmpty; }, [this] { return recommended(); },
            [this] { return createNewVideoListContainsNextAnthologyPolicy().excutePolicy(); }};
}

AnthologySubPolicy AnthologyPolicy::createNewVideoListContainsNextAnthologyPolicy()
{
    const QVariant &played = localPlayVideoInfo->anthologyIndex;
    // After episode 4 this looks for 5; without a stored position it looks for -1.
    const qint64 next = isPresent(played) ? integer(played) + 1 : -1;
    const QList<Episode> listed = episodes(*willPlayVideoInfo);
    const auto found = std::ranges::find_if(listed, [next](const Episode &episode) { return compare(episode, next) == 0; });
    const Episode following = found == listed.end() ? nullptr : *found;
    return {[following] { return following != nullptr; }, [following] { return text(following->videoId); },
            [this] { return createNewVideoListContainsNewerAnthologyPolicy().excutePolicy(); }};
}

AnthologySubPolicy AnthologyPolicy::createNewVideoListContainsNewerAnthologyPolicy()
{
    const QVariant &played = localPlayVideoInfo->anthologyIndex;
    // Without a stored position the bound is so high that a list numbered below it has nothing
    // newer, and the recommendation is used.
    const qint64 last = isPresent(played) ? integer(played) : 100000;
    const QList<Episode> listed = episodes(*willPlayVideoInfo);
    const bool isNewest = std::ranges::none_of(listed, [last](const Episode &episode) { return compare(episode, last) > 0; });
    // Reached when the next episode isn't listed. With 4 played and 9, 8, 7 listed, something is
    // newer and the list's first entry, 9, is opened; with 4, 3, 2 the recommendation is.
    return {[isNewest] { return isNewest; }, [this] { return recommended(); },
            [listed] { return listed.isEmpty() ? QString() : text(listed.first()->videoId); }};
}
