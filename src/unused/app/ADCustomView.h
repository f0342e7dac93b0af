#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// A badge that invites the viewer to an ad's details: a strip with any text, and a wagging arrow if asked for.
class ADCustomView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ADCustomView, QString, textLabel)
    SHOWS(ADCustomView, bool, hasArrow)
public:
    using QObject::QObject;
    ADCustomView(const QString &text, bool showArrow, QObject *parent = nullptr) : QObject(parent)
    {
        textLabel = text;
        hasArrow = showArrow;
    }
    std::function<void()> addetailviewBlock;
    void getADBlock(std::function<void()> block) { addetailviewBlock = std::move(block); }
    Q_INVOKABLE void clickButton() { if (addetailviewBlock) addetailviewBlock(); }
};

// The one with the usual words, as high as its place.
class ADDetailView : public ADCustomView
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit ADDetailView(QObject *parent = nullptr) : ADCustomView(QStringLiteral("了解详情"), true, parent) {}
};
