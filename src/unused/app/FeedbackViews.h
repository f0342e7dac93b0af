#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QSizeF>
#include <QVariantMap>
#include <QtQml/qqmlregistration.h>

// One message of an exchange with the service, in a bubble beside its sender.
class FeedBackTableViewCell : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(FeedBackTableViewCell, bool, isReply)
    SHOWS(FeedBackTableViewCell, QString, msgTextView)  // markup of our own: the escaped text, with its addresses and numbers as links
public:
    using QObject::QObject;
    void configUIWithDictionary(const QVariantMap &message);   // "type" and "content"
    static QSizeF textSizeWithText(const QString &text);
    Q_INVOKABLE void openLink(const QString &link);
};

// Covers a view while something loads, for 5 s at most.
class FeedbackLoadingView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FeedbackLoadingView(QObject *coveredView = nullptr);
    void hid();
};
