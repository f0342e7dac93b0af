#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// The sheet that chooses the definition of downloads.
class DefinitionView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(DefinitionView, int, selectedRow, storedRow())
    SHOWS(DefinitionView, bool, isUp)
    Q_PROPERTY(QStringList names READ names CONSTANT)
public:
    using QObject::QObject;
    static QStringList names() { return {"流畅", "标清", "高清"}; }
    static int storedRow();
    void clickIndexBlock(std::function<void(const QString &name)> block) { defineBlock = std::move(block); }
    void showView();                                    // the window owns it from now on
    Q_INVOKABLE void goBack();
    Q_INVOKABLE void didSelectRow(int row);
private:
    std::function<void(const QString &)> defineBlock;
};
