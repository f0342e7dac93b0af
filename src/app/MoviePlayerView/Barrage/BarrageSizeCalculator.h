#pragma once
#include <QObject>
#include <QSizeF>
#include <QtQml/qqmlregistration.h>

struct NewBarrageData;

// How a bullet comment is drawn, and how large its text is.
class BarrageSizeCalculator : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    QML_SINGLETON
public:
    enum DisplayType { Ordinary = 0, Member = 1, Notice = 2 };
    Q_ENUM(DisplayType)
    enum Font { FontPixels = 14 };
    Q_ENUM(Font)
    static DisplayType barrageTypeWithData(const NewBarrageData &data);
    Q_INVOKABLE static double maxBarrageMessageWidthWithType(int type, double cellWidth) { return cellWidth - (type == Ordinary || type == Member ? 95 : 116); }
    // 36 high for one line, and 57 for any more.
    Q_INVOKABLE static QSizeF barrageSize(const QString &title, int type, double cellWidth);
};
