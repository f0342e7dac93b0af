#pragma once
#include "platform/NotificationCenter.h"
#include "platform/Weak.h"
#include <QPointer>

// A text between the phone and one of the service's own receivers. A request is answered by a response with its id.
struct PPMsgBody
{
    PPMsgBody(const QString &instanceID, const QString &params, const QString &notificationName = {}, QObject *target = nullptr,
              NotificationCenter::Handler action = {})
        : instanceID(instanceID), params(params), notificationName(notificationName), target(target), action(std::move(action)) {}

    QString instanceID, params;
    QString notificationName;                           // posted with the response; `action` hears it while `target` lives
    QPointer<QObject> target;
    NotificationCenter::Handler action;
    QString deviceUUID;                                 // who sent an incoming request
    QString extra;
};

class OrvoServerDelegate : public Delegate
{
public:
    virtual void onRequest(const QString &devid, const QString &msgid, const QString &params) = 0;
    virtual void onResponse(const QString &devid, const QString &msgid, const QString &params) = 0;
};

// What would receive messages on the phone. Each new controller offers itself to the one in the slot; the application has none.
struct OrvoServer
{
    static inline OrvoServer *slot = nullptr;
    Weak<OrvoServerDelegate> delegate;
};
