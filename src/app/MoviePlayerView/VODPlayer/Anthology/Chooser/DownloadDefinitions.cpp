#include "MoviePlayerView/VODPlayer/Anthology/Chooser/DownloadDefinitions.h"

DownloadDefinitions::DownloadDefinitions(const std::shared_ptr<DownloadListData> &data)
{
    if (!data)
        return;
    const auto episodes = data->list.all();
    for (const auto &listed : data->definitionList.all())
        m_entries << Entry{int(integer(listed->definition)), text(listed->name), text(listed->short_name), integer(listed->needPay) == 1,
                           text(listed->tips)};
    m_isListed = !m_entries.isEmpty();
    if (!m_isListed && !episodes.isEmpty())
        for (const auto &source : episodes.first()->downloadUrl.all())
            m_entries << Entry{int(integer(source->definition)), text(source->name), text(source->name)};
    const auto addressed = std::ranges::find_if(episodes, [](const auto &episode) { return episode->downloadUrl.count() > 0; });
    if (addressed != episodes.end())
        for (const auto &source : (*addressed)->downloadUrl.all())
            m_delivered << int(integer(source->definition));
}

QList<DownloadDefinitions::Entry> DownloadDefinitions::choices() const
{
    return m_isListed ? m_entries : QList<Entry>(m_entries.rbegin(), m_entries.rend());
}

const DownloadDefinitions::Entry *DownloadDefinitions::find(int definition) const
{
    const auto found = std::ranges::find(m_entries, definition, &Entry::definition);
    return found == m_entries.end() ? nullptr : &*found;
}

QString DownloadDefinitions::getDefinitionNameWithDefine(int definition) const
{
    const Entry *const entry = find(definition);
    return entry ? entry->shortName : m_entries.value(0).shortName;
}

QString DownloadDefinitions::canDownloadWithDefinition(int definition) const
{
    const Entry *const entry = find(definition);
    return !entry || isAllowed(*entry) ? QString() : entry->tips;
}

int DownloadDefinitions::defaultDefinition(int saved) const
{
    const Entry *const entry = find(saved);
    return (entry && isAllowed(*entry)) || m_entries.isEmpty() ? saved : m_entries.first().definition;
}
