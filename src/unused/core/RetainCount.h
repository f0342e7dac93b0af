#pragma once
#include "platform/Log.h"

// For the hunt after objects that are never let go: how many hold this record.
template<class T>
void NSLogRetainCount(const std::shared_ptr<T> &object)
{
    Log::console(QStringLiteral("%1 Retain count is %2").arg(QString::fromLatin1(object->archiveName())).arg(object.use_count()));
}
