#pragma once
#include "NetworkModel/ServiceCall.h"
#include "NetworkModel/ZoderiJsonPageableData.h"

// The media library, and what it can be filtered by.

class FilterItem : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(FilterItem, RestAutoMappingObject)
    VALUE(id)                                           // sent for the section's parameter
    VALUE(name)
};

class FilterSection : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(FilterSection, RestAutoMappingObject)
    VALUE(filterType)                                   // "filtertype": the parameter
    VALUE(filterName)                                   // "filtername"
    MANY(FilterItem, filterItems)                       // "filters"
public:
    static void map(RestObjectMapping &table);
};

class CategoryFilter : public RestAutoMappingObject
{
    Q_GADGET
    RECORD(CategoryFilter, RestAutoMappingObject)
    VALUE(type)                                         // of the library
    VALUE(typeName)
    MANY(FilterSection, filterSections)                 // "filterItems"
public:
    static void map(RestObjectMapping &table) { table.renameKey(QStringLiteral("filterSections"), QStringLiteral("filterItems")); }
};

class Filter : public JsonData
{
    Q_GADGET
    RECORD(Filter, JsonData)
    DATA_MANY(CategoryFilter)
    static OperationPtr buildOperation();

    static std::shared_ptr<Filter> defaultFilter();     // the last one received, else the one that ships with the program
    static void saveDefaultFilter(const std::shared_ptr<Filter> &received);    // one without categories isn't kept
    std::shared_ptr<CategoryFilter> getCategoryFilterByName(const QString &name) const;    // a category without a name fits any
};

class VideoObject : public DynamicCodingJsonData
{
    Q_GADGET
    RECORD(VideoObject, DynamicCodingJsonData)
    VALUE(name)
    VALUE(desc)
    VALUE(image)
    VALUE(videoId)
    VALUE(categoryId)
public:
    QString key() const override { return isPresent(videoId) ? QString::number(integer(videoId)) : QString(); }
};

class MediaVideoObject : public VideoObject
{
    Q_GADGET
    RECORD(MediaVideoObject, VideoObject)
    VALUE(tag)
    VALUE(icon)
};

class MediaLibrary : public PhoneJsonPageableData
{
    Q_GADGET
    RECORD(MediaLibrary, PhoneJsonPageableData)
    DATA_MANY(MediaVideoObject)
    PAGES_DATA
    QList<std::shared_ptr<MediaVideoObject>> libraryData() const { return dataRecords(); }
    // `filters` are the chosen ids by their section's parameter.
    static OperationPtr buildOperation(const QString &type, qint64 order, const QVariantMap &filters);
};
