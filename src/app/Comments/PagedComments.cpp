#include "Comments/PagedComments.h"

void PagedComments::loadFirstPage()
{
    m_nextPage.cancel();
    m_firstPage.start(buildFirstPage(this));
}

bool PagedComments::loadNextPage()
{
    if (isOverOrEmpty())
        return false;
    m_nextPage.cancel();                                // first, so that the page it asked for is asked for again
    m_nextPage.start(m_held->buildNextPageOperation(buildFirstPage(nullptr), this));
    return true;
}

void PagedComments::clear()
{
    m_firstPage.cancel();
    m_nextPage.cancel();
    m_held = nullptr;
}

void PagedComments::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error)
{
    const auto reply = error ? nullptr : record<CommentConn>(object);
    const Outcome outcome = !reply ? Failed : integer(reply->err_code) == 200 ? Loaded : Refused;
    if (m_firstPage.accepts(sender)) {
        if (outcome != Failed) {
            m_nextPage.cancel();                        // one that was asked for meanwhile continues the old list
            m_held = outcome == Loaded ? reply : nullptr;
        }
        didLoadFirstPage(outcome);
    } else if (m_nextPage.accepts(sender)) {
        if (outcome == Loaded)
            m_held->pushBack(*reply);
        didLoadNextPage(outcome);
    }
}
