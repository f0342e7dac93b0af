#pragma once
#include "UIHelpper/Views/Shows.h"
#include "platform/Http.h"
#include <QtQml/qqmlregistration.h>

// The picture whose characters the viewer types. The service knows it by its cookie, and only the latest counts.
class CaptchaButton : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(CaptchaButton, QString, picture)              // a data address
    SHOWS(CaptchaButton, bool, isFailed)
    SHOWS(CaptchaButton, bool, isLoading)               // takes no taps meanwhile
    SHOWS(CaptchaButton, bool, hasIndicator)
public:
    using QObject::QObject;
    QString baseUrl;                                    // none: that of the configured environment
    Q_INVOKABLE void load();                            // calls in one turn are one; a later one cancels the earlier
signals:
    void outdated();                                    // what was typed for the picture before is of no use
private:
    void fetch();
    void show(const QByteArray &body);
    HttpQueue m_queue;
    std::shared_ptr<HttpOperation> m_operation;
    bool m_isAskedFor = false;
};
