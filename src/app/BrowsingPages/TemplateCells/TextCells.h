#pragma once
#include "BrowsingPages/TemplateCells/TemplateBaseCell.h"

// Cells for one card with a shape of their own.

class SpecialTopicCell : public TemplateBaseCell        // the head of a page about one subject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SpecialTopicCell, QString, name)              // what the subject is about
    SHOWS(SpecialTopicCell, QString, pic)
public:
    using TemplateBaseCell::TemplateBaseCell;
protected:
    void fill() override;
};

class TitleCell : public TemplateBaseCell               // a heading, set off from what is above
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TitleCell, QString, name)
    SHOWS(TitleCell, bool, moreButton)                  // leads to a page of its own
public:
    using TemplateBaseCell::TemplateBaseCell;
protected:
    void fill() override;
};

class TitleNoLineCell : public TitleCell                // a heading within a group
{
    Q_OBJECT
    QML_ELEMENT
public:
    using TitleCell::TitleCell;
};

class TextMoreLinkCell : public TemplateBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TextMoreLinkCell, QString, moreButton)
public:
    using TemplateBaseCell::TemplateBaseCell;
protected:
    void fill() override;
};

class LiveCell : public TemplateBaseCell                // the page takes taps on the whole row
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(LiveCell, QString, name)
    SHOWS(LiveCell, QString, desc)
    SHOWS(LiveCell, QString, pic)
public:
    using TemplateBaseCell::TemplateBaseCell;
protected:
    void fill() override;
};

class AppLinkCell : public TemplateBaseCell             // another application
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AppLinkCell, QString, nameLabel)
    SHOWS(AppLinkCell, QString, descLabel)
    SHOWS(AppLinkCell, QString, pic)
public:
    using TemplateBaseCell::TemplateBaseCell;
protected:
    void fill() override;
};
