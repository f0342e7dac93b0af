#pragma once
#include "NetworkModel/Record.h"
#include "platform/Error.h"

// Configurations and the replies of the newer request path are made from dictionaries whose keys are the names of
// their fields. Every field must be there unless it is OPTIONAL; null counts as missing.
inline const QString mappingErrorDomain = QStringLiteral("rivo.json.mapping");
enum MappingError { MappingKeyMissing = 1, MappingWrongType = 2 };

RecordPtr recordFromDictionary(const RecordClass &recordClass, const QVariantMap &dictionary, Error *error = nullptr);
template<class R>
std::shared_ptr<R> recordFromDictionary(const QVariantMap &dictionary, Error *error = nullptr)
{
    return std::static_pointer_cast<R>(recordFromDictionary(R::staticRecordClass(), dictionary, error));
}

// Back to plain maps and lists, without absent values.
QVariantMap dictionaryFromRecord(const DynamicCodingJsonData &record);
