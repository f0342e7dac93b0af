/*
 * Joins the fields of the collector's answer with the static calls that send a report, so sending
 * needs no instance.
 */
#pragma once
#include "NetworkModel/JsonHttpOperation.h"

// Sends failure records straight to their collector, without the engine.
class ExceptionConn : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(ExceptionConn, RestAutoMappingObject)
    VALUE(err_code)
    VALUE(err_msg)
    VALUE(data)
public:
    static void configCommonParams(const QString &userId, const QString &userAccount);
    static void buildExceptionOperation(const QString &code, const QString &detail, bool isSync);
    // An empty report is dropped silently. With isSync the request is sent within the call, and
    // the mapping and enableCache have no effect.
    static void buildOperation(const QString &method, const QString &path, const QVariantMap &params,
                               const RestObjectMapping *mapping, bool enableCache, bool isSync);
    static HttpRequest buildRequest(const QString &method, const QString &path, const QVariantMap &params);
};
