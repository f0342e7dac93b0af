#pragma once
#include "NewSearchViewController/Cells/SearchBaseCell.h"

class HistoryItemClickDelegate : public Delegate
{
public:
    virtual void historyItemClick(const QString &text) = 0;
    virtual void historyClearButtonAction() = 0;
};

// What was searched for before, two in a row.
class SearchHistoryView : public SearchRowView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchHistoryView, QStringList, historyData)
public:
    using SearchRowView::SearchRowView;
    Weak<HistoryItemClickDelegate> itemClickDelegate;
    void reloadHistoryData(const QStringList &texts)
    {
        historyData = texts;
        height = texts.isEmpty() ? 0 : (texts.size() + 1) / 2 * 40 + 50;
    }
    Q_INVOKABLE void itemClickAction(const QString &text) { if (itemClickDelegate) itemClickDelegate->historyItemClick(text); }
    Q_INVOKABLE void clearButtonAction() { if (itemClickDelegate) itemClickDelegate->historyClearButtonAction(); }
};
