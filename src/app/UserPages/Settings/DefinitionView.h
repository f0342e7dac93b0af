/*
 * Offers the definitions by row number and holds one callback for the choice. The number is what
 * gets stored, so reordering names() would change the meaning of saved settings.
 */
#pragma once
#include "UIHelpper/Alerts/BottomPanel.h"
#include <functional>

// The sheet that chooses the definition of downloads.
class DefinitionView : public BottomPanel
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(DefinitionView, int, selectedRow, storedRow())
    Q_PROPERTY(QStringList names READ names CONSTANT)
public:
    explicit DefinitionView(QObject *parent = nullptr);
    static QStringList names() { return {"流畅", "标清", "高清"}; }
    // The result is a valid index into names().
    static int storedRow();
    void clickIndexBlock(std::function<void(const QString &name)> block) { defineBlock = std::move(block); }
    void showView() { showAnimation(); }
    Q_INVOKABLE void didSelectRow(int row);
private:
    std::function<void(const QString &)> defineBlock;
};
