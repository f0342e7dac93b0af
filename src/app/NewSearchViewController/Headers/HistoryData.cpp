#include "NewSearchViewController/Headers/HistoryData.h"
#include "ServiceApi/Search.h"
#include "platform/UserDefaults.h"

static const QString searchHistoryKey = QStringLiteral("com.vudezir.zoderi.search.history");

QStringList HistoryData::localSearchHistory()
{
    const QVariant stored = UserDefaults::value(searchHistoryKey);
    if (!stored.isValid())
        return {};
    const auto list = Archive::value(stored.toByteArray());
    if (!list) {
        clear();
        return {};
    }
    QStringList texts;
    for (const auto &entry : records<SearchItem>(*list))
        texts << text(entry->name);
    return texts;
}

void HistoryData::saveLocalSearchHistory(const QString &text)
{
    if (text.isEmpty())
        return;
    QStringList texts = localSearchHistory();
    texts.removeOne(text);
    texts.prepend(text);
    QVariantList list;
    for (const QString &name : texts.mid(0, 6)) {
        const auto entry = std::make_shared<SearchItem>();
        entry->name = name;
        list << objectOf(entry);
    }
    if (const auto archive = Archive::bytes(list)) {
        UserDefaults::set(searchHistoryKey, *archive);
        UserDefaults::synchronize();
    }
}

void HistoryData::clear()
{
    UserDefaults::remove(searchHistoryKey);
    UserDefaults::synchronize();
}
