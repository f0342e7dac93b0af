/*
 * Describes a hooked point as records filled through the mapping of their base class.
 * StatisticsPoint holds one aspect and one action, while StatisticsPointData is not referred to by
 * the other three.
 */
#pragma once
#include "NetworkModel/DictionaryMapping.h"

// A hooked point of the program in typed form.
class StatisticsPointAspect : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(StatisticsPointAspect, RestAutoMappingObject)
    VALUE(className)
    VALUE(selector)
    VALUE(aspectAtBefore)
};

class StatisticsPointAction : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(StatisticsPointAction, RestAutoMappingObject)
    VALUE(actionType)
    VALUE(keyPath)
    VALUE(method)
    VALUE(dataFormatType)
};

// The prefix is the one field here marked optional, so a reader must allow for its absence.
class StatisticsPointData : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(StatisticsPointData, RestAutoMappingObject)
    VALUE(key)
    OPTIONAL(prefix)
    VALUE(statements)
};

// Nests two of the records above as objects, where its other two fields are plain values.
class StatisticsPoint : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(StatisticsPoint, RestAutoMappingObject)
    ONE(StatisticsPointAspect, aspect)
    ONE(StatisticsPointAction, action)
    VALUE(outputDataDescriptionString)
    VALUE(registDataDescriptionString)
};
