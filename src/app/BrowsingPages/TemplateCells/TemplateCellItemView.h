#pragma once
#include "BrowsingPages/TemplateCells/TemplateBaseCell.h"

// A card's place in a cell: a picture to tap, and what is written on and below it.
class TemplateCellItemView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TemplateCellItemView, bool, isHidden)
    SHOWS(TemplateCellItemView, QString, name)
    SHOWS(TemplateCellItemView, QString, desc)
    SHOWS(TemplateCellItemView, QString, tagLabel)      // a badge over the picture
    SHOWS(TemplateCellItemView, QString, pic)
    SHOWS(TemplateCellItemView, QString, icon)          // a small mark in the picture's corner
public:
    enum Part { Desc = 1, TagLabel = 2, Icon = 4, All = 7, NameOnPicture = 8 };    // beside name and picture
    explicit TemplateCellItemView(QObject *parent = nullptr, int tag = 0) : QObject(parent), m_tag(tag) {}
    void fill(const TemplateData &card, int parts);
    int tag() const { return m_tag; }                   // which card of its cell
    Q_INVOKABLE void click();
private:
    const int m_tag;
};
