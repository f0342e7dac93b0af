#pragma once
#include "BrowsingPages/TemplateCells/TemplateCellItemView.h"

// Cells made of tiles: each shows as many of the section's cards as it has tiles.
class TileCell : public TemplateBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int count READ count CONSTANT)
    Q_PROPERTY(bool hasDesc READ hasDesc CONSTANT)
    Q_PROPERTY(bool isNameOnPicture READ isNameOnPicture CONSTANT)
public:
    using Item = TemplateCellItemView;
    explicit TileCell(QObject *parent = nullptr, int tiles = 1, int parts = Item::All);
    int count() const { return int(m_tiles.size()); }
    bool hasDesc() const { return m_parts & Item::Desc; }
    bool isNameOnPicture() const { return m_parts & Item::NameOnPicture; }
    Q_INVOKABLE TemplateCellItemView *tile(int index) const { return m_tiles.value(index); }
protected:
    void fill() override;
private:
    QList<TemplateCellItemView *> m_tiles;
    const int m_parts;
};

class BigVerticalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using TileCell::TileCell;
};

class BigHorizontalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    using TileCell::TileCell;
};

class BigHorizontalNoDescCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit BigHorizontalNoDescCell(QObject *parent = nullptr) : TileCell(parent, 1, Item::TagLabel | Item::Icon) {}
};

class DoubleVerticalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleVerticalCell(QObject *parent = nullptr) : TileCell(parent, 2, Item::All) {}
};

class DoubleHorizontalCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleHorizontalCell(QObject *parent = nullptr) : TileCell(parent, 2, Item::All) {}
};

class DoubleHorizontalNoDescCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleHorizontalNoDescCell(QObject *parent = nullptr) : TileCell(parent, 2, Item::TagLabel | Item::Icon) {}
};

class FourImageCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FourImageCell(QObject *parent = nullptr) : TileCell(parent, 4, 0) {}
};

class FourSectionCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FourSectionCell(QObject *parent = nullptr) : TileCell(parent, 4, 0) {}
};

class FourCircleImageCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FourCircleImageCell(QObject *parent = nullptr) : TileCell(parent, 4, 0) {}
};

class DoubleVerticalNoBottomCell : public TileCell
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit DoubleVerticalNoBottomCell(QObject *parent = nullptr) : TileCell(parent, 2, Item::Icon | Item::NameOnPicture) {}
};

class HotCell : public TileCell                         // a series that is running
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(HotCell, QString, playTimeIcon)               // says when the next episode comes
public:
    using TileCell::TileCell;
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
    using TileCell::TileCell;
protected:
    void fill() override;
};
