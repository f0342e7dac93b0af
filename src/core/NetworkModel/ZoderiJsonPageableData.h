#pragma once
#include "NetworkModel/JsonHttpOperation.h"
#include <QSet>

// An envelope whose list comes page by page. Its items override `key`.
//
//     class CommentConn : public ZoderiJsonPageableData
//     {
//         Q_GADGET
//         RECORD(CommentConn, ZoderiJsonPageableData)
//         DATA_MANY(CommentData)
//         PAGES_DATA                                  // or PAGES_LIST(DownloadListData, list) for a list inside `data`
//     };
//
// A page of the application keeps the first reply, asks it for the next request and merges each reply:
//
//     m_more.ask(m_list->buildNextPageOperation(m_first.operation()), [this](const auto &page) { m_list->pushBack(*page); }, …);
class ZoderiJsonPageableData : public JsonData
{
    Q_GADGET
    RECORD(ZoderiJsonPageableData, JsonData)
public:
    qint64 pageSize = 30;
    qint64 pageCount = 1;                               // the last page merged
    bool isOver = false;                                // a page came back empty

    virtual QVariant datas() const { return {}; }       // the list being paged
    virtual void setDatas(const QVariant & /*items*/) {}

    qint32 currentPage() { return qint32(++pageCount); }        // counts one more
    qint64 count() const override;
    QVariant objectAtIndex(qint32 index) const;
    QSet<QString> collectKeys() const;
    void pushBack(const ZoderiJsonPageableData &page);
    void pushFront(const ZoderiJsonPageableData &page);

    // The page after the last one merged, by the request that loaded the first.
    OperationPtr buildNextPageOperation(const std::shared_ptr<JsonHttpOperation> &previous) const;
    OperationPtr buildPageAtIndexOperation(const std::shared_ptr<JsonHttpOperation> &previous, qint64 index) const;

    QVariantMap encoded() const override;
    void decode(const QVariantMap &fields) override;

private:
    QVariantList items() const;
    QVariantList newItems(const ZoderiJsonPageableData &page) const;
};
using PhoneJsonPageableData = ZoderiJsonPageableData;

#define PAGES_DATA                                                                                  \
public:                                                                                             \
    QVariant datas() const override { return data; }                                                \
    void setDatas(const QVariant &items) override { data = items; }
#define PAGES_LIST(Class, list)                                                                     \
public:                                                                                             \
    QVariant datas() const override { const auto held = record<Class>(data); return held ? QVariant(held->list) : QVariant(); } \
    void setDatas(const QVariant &items) override { if (const auto held = record<Class>(data)) held->list = items; }
