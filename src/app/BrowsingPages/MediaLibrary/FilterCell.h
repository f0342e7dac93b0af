/*
 * Holds the names of one filter and the index of the chosen one, and reports a new choice by the
 * viewer together with the section it belongs to. Setting the index from code stays silent.
 */
#pragma once
#include "ServiceApi/MediaLibrary.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// One of the library's filters: a strip of values, of which one is chosen.
class FilterCell : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(FilterCell, QStringList, names)
    SHOWS(FilterCell, int, selectedIndex)
    Q_PROPERTY(int height MEMBER height CONSTANT)
public:
    static constexpr int height = 35;
    using QObject::QObject;
    void setFilterItems(const QList<std::shared_ptr<FilterItem>> &items)
    {
        QStringList texts;
        for (const auto &item : items)
            texts << text(item->name).simplified();
        names = texts;
    }
    void setSection(int section) { m_section = section; }
    void setBlock(std::function<void(int section, int index)> block) { m_selBlock = std::move(block); }
    // A negative index, for nothing chosen, falls back to the first value: -1 becomes 0.
    void setSelectedIndex(int index) { selectedIndex = std::max(index, 0); }
    Q_INVOKABLE void selectFilter(int index)
    {
        if (index == selectedIndex)
            return;
        // Stored before the block runs, so the block finds the new choice in place.
        setSelectedIndex(index);
        if (m_selBlock)
            m_selBlock(m_section, index);
    }
private:
    int m_section = 0;
    std::function<void(int, int)> m_selBlock;
};
