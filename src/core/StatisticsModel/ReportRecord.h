#pragma once
#include "NetworkModel/Record.h"

// Every declared field by its name, its bases' too; an absent one as "".
QVariantMap propertyToDic(const DynamicCodingJsonData &record);

// A record whose fields are the parameters of a report.
class ReportRecord : public RestAutoMappingObject
{
    Q_GADGET
public:
    QVariantMap getDictionaryParams() const { return propertyToDic(*this); }
};

#define PRESET(name, ...) Q_PROPERTY(QVariant name MEMBER name) public: QVariant name = __VA_ARGS__;   // what a new record says
