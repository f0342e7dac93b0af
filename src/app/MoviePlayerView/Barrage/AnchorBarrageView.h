#pragma once
#include "BarrageLoader/BarrageOperation.h"
#include "UIHelpper/Views/Shows.h"
#include <QColor>
#include <QRandomGenerator>
#include <QtQml/qqmlregistration.h>

// One row of an anchor's bullet comments. Its looks ask for 41 points with one line and 58 with two (implicitHeight).
class AnchorBarrageView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(AnchorBarrageView, QColor, contentView)
    SHOWS(AnchorBarrageView, QString, userHeaderImgView)
    SHOWS(AnchorBarrageView, QString, messageLabel)
public:
    using QObject::QObject;
    void setBarrage(const Barrage &barrage)
    {
        static const QColor colors[] = {{227, 167, 131}, {93, 161, 229}, {101, 195, 164}, {217, 135, 164}, {126, 184, 83}, {111, 102, 198}};
        contentView = colors[QRandomGenerator::global()->bounded(6)];
        userHeaderImgView = text(barrage.avatar);
        messageLabel = text(barrage.barrageContent).left(400);  // more than two lines ever hold
    }
};
