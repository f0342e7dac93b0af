/*
 * Records the changes of state in a play: stateChangedTo() turns a state's number into a named
 * entry, and addPlayData() puts it at the end of the list in place of an earlier one with the same
 * state and position.
 */
#include "StatisticsModel/OrvoStatisticsData.h"
#include "StatisticsModel/ReportFields.h"
#include <array>

BasePlayData::BasePlayData(const QString &act, int position) : time(ReportFields::time()), act(act), ct(position) {}

void OrvoStatisticsData::stateChangedTo(int state, int position, int target, const QString &reason)
{
    // The names follow the order of OrvoStatisticsData::State, whose values index them; a state
    // outside 0 to 8 is ignored.
    static constexpr std::array names{"md", "load", "play", "pause", "resume", "buffer_start", "buffer_end", "drag", "stop"};
    if (state < 0 || state >= int(names.size()))
        return;
    BasePlayData entry(QString::fromLatin1(names[state]), position);
    entry.et = target;
    entry.ra = reason;
    addPlayData(entry);
}

void OrvoStatisticsData::addPlayData(BasePlayData entry)
{
    const auto same = std::find_if(playDataArray.cbegin(), playDataArray.cend(), [&](const BasePlayData &one) {
        return text(one.act) == text(entry.act) && integer(one.ct) == integer(entry.ct);
    });
    if (same != playDataArray.cend())
        playDataArray.erase(same);
    // Counted after the removal: a repeat in a list of three leaves two and gets 3. The others
    // keep their numbers.
    entry.idx = int(playDataArray.size()) + 1;
    playDataArray << entry;
}

#include "moc_OrvoStatisticsData.cpp"
