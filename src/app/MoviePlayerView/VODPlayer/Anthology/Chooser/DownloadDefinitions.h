#pragma once
#include "ServiceApi/Episodes.h"

// The definitions in which a list's episodes may be downloaded: those that the list names, or else those of its
// first episode. One for members is offered to everyone; the addresses that came tell who may have it.
class DownloadDefinitions
{
public:
    struct Entry { int definition = 0; QString name, shortName; bool needPay = false; QString tips = {}; };
    explicit DownloadDefinitions(const std::shared_ptr<DownloadListData> &data);

    QList<Entry> choices() const;                       // from the top down
    QString getDefinitionNameWithDefine(int definition) const;
    QString canDownloadWithDefinition(int definition) const;   // empty when it may be; else why not
    int defaultDefinition(int saved) const;

private:
    const Entry *find(int definition) const;
    bool isAllowed(const Entry &entry) const { return !entry.needPay || m_delivered.contains(entry.definition); }
    QList<Entry> m_entries;
    QList<int> m_delivered;
    bool m_isListed = false;
};
