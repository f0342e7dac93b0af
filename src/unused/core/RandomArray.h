/*
 * Swaps each place with a random one from itself onward: of five items, place 3 trades with 3 or
 * 4.
 */
#pragma once
#include <QRandomGenerator>
#include <utility>

template<class List>
void randomArray(List &list)                            // shuffles in place
{
    const auto count = list.size();
    for (decltype(list.size()) i = 0; i < count; ++i)
        std::swap(list[i], list[i + QRandomGenerator::global()->generate() % (count - i)]);
}
