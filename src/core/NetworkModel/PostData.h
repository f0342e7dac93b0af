#pragma once
#include "platform/Http.h"

// Multipart bodies in the three forms the service reads. A field "pic" is never written.
void appendPostData(HttpRequest &request, const QVariantMap &fields);
void appendImageAndFormData(HttpRequest &request, const QByteArray &jpeg, const QString &name, const QVariantMap &fields);
void appendImageData(HttpRequest &request, const QByteArray &jpeg, const QString &name);    // after the body there is
