#pragma once
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

// Covers the video when it can't be played, and offers to try again or to tell the service.
class ErrorTipsView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ErrorTipsView, QString, message)
    SHOWS(ErrorTipsView, QString, imageName)
    SHOWS(ErrorTipsView, bool, canRetry)
    SHOWS(ErrorTipsView, bool, canComment)
public:
    using QObject::QObject;
    enum Tag { Retry = 1, Feedback = 2 };
    Q_ENUM(Tag)
    std::function<void(int tag)> errBlock;

    static ErrorTipsView *errorView(const QString &message, const QString &imageName, bool canRetry, bool canComment)
    {
        auto *view = new ErrorTipsView;
        view->message = message;
        view->imageName = imageName;
        view->canRetry = canRetry;
        view->canComment = canComment;
        return view;
    }
    Q_INVOKABLE void onErrorAction(int tag)
    {
        if (const auto call = errBlock)                 // which may take this panel away
            call(tag);
    }
};
