#pragma once
#include "NetworkModel/ServiceCall.h"

// The entries of the user centre that the service supplies. The page adds its own as records of the same class.

class UserSectionData : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(UserSectionData, PhoneRestAutoMappingObject)
    VALUE(imageURL)
    VALUE(title)
    VALUE(webURL)
    VALUE(type)                                         // 8: the settings
    VALUE(subIconUrl)
    VALUE(isSubIcon)
    VALUE(subjectId)
    VALUE(libId)
    VALUE(jumpType)                                     // 1 opens the page of `subjectId`, any other `webURL`
};

class UserSectionItem : public PhoneRestAutoMappingObject
{
    Q_GADGET
    RECORD(UserSectionItem, PhoneRestAutoMappingObject)
    MANY(UserSectionData, sections)                     // "section"
public:
    static void map(RestObjectMapping &table) { table.renameKey(QStringLiteral("sections"), QStringLiteral("section")); }
};

class UserSection : public JsonData
{
    Q_GADGET
    RECORD(UserSection, JsonData)
    DATA_MANY(UserSectionItem)
    QList<std::shared_ptr<UserSectionItem>> items() const { return dataRecords(); }
    static OperationPtr buildOperation();
};
