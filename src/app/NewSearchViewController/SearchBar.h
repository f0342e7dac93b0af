#pragma once
#include "UIHelpper/Input/TextInputField.h"

// The field in the search page's bar, and the way out of a search beside it.
class SearchBar : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    OWNS(TextInputField, field)
    SHOWS(SearchBar, bool, showsCancelButton)
public:
    using QObject::QObject;
signals:
    void cancelButtonClicked();
};
