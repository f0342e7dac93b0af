#pragma once
#include "BrowsingPages/TemplateCells/TemplateCellItemView.h"

// Cells made of tiles: each shows as many of the section's cards as it has tiles.
class TileCell : public TemplateBaseCell
{
    Q_OBJECT
public:
    Q_INVOKABLE TemplateCellItemView *tile(int index) const { return m_tiles.value(index); }
protected:
    using Item = TemplateCellItemView;
    TileCell(int tiles, int parts, QObject *parent);
    void fill() override;
    void indentNames();                                 // for names that stand on the pictures
private:
    QList<TemplateCellItemView *> m_tiles;
    const int m_parts;
};

class BigVerticalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit BigVerticalCell(QObject *parent = nullptr) : TileCell(1, Item::All, parent) {}
};

class BigHorizontalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit BigHorizontalCell(QObject *parent = nullptr) : TileCell(1, Item::All, parent) {}
};

class BigHorizontalNoDescCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit BigHorizontalNoDescCell(QObject *parent = nullptr) : TileCell(1, Item::TagLabel | Item::Icon, parent) {}
};

class DoubleVerticalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleVerticalCell(QObject *parent = nullptr) : TileCell(2, Item::All, parent) {}
};

class DoubleHorizontalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleHorizontalCell(QObject *parent = nullptr) : TileCell(2, Item::All, parent) {}
};

class DoubleHorizontalNoDescCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleHorizontalNoDescCell(QObject *parent = nullptr) : TileCell(2, Item::TagLabel | Item::Icon, parent) {}
};

class FourImageCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FourImageCell(QObject *parent = nullptr) : TileCell(4, 0, parent) {}
};

class FourSectionCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FourSectionCell(QObject *parent = nullptr) : TileCell(4, 0, parent) {}
};

class FourCircleImageCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FourCircleImageCell(QObject *parent = nullptr) : TileCell(4, 0, parent) {}
};

class DoubleVerticalNoBottomCell : public TileCell      // the names stand on the posters
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleVerticalNoBottomCell(QObject *parent = nullptr) : TileCell(2, Item::Icon, parent) {}
protected:
    void fill() override;
};

class HotCell : public TileCell                         // a series that is running
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(HotCell, QString, playTimeIcon)               // says when the next episode comes
public:
    explicit HotCell(QObject *parent = nullptr) : TileCell(1, Item::All, parent) {}
protected:
    void fill() override;
};

class RankCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(RankCell, QString, hotDegree)
    SHOWS(RankCell, QString, arrowIcon)                 // the trend
public:
    explicit RankCell(QObject *parent = nullptr) : TileCell(1, Item::All, parent) {}
protected:
    void fill() override;
};
