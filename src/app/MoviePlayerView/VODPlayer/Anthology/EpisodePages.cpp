#include "MoviePlayerView/VODPlayer/Anthology/EpisodePages.h"

void EpisodePages::start(const std::shared_ptr<JsonHttpOperation> &request, qint64 pageNumber)
{
    clear();
    m_minPage = m_maxPage = pageNumber;
    m_first.start(m_firstRequest = request);
}

void EpisodePages::startWithReply(const std::shared_ptr<JsonHttpOperation> &request, qint64 pageNumber, const QVariant &object,
                                  const Error &error)
{
    clear();
    m_minPage = m_maxPage = pageNumber;
    didDownloadedJsonData(m_firstRequest = request, object, error);
}

std::shared_ptr<JsonHttpOperation> EpisodePages::load(Side side)
{
    if (!hasMore(side))
        return {};
    m_further[side].start(m_list->buildPageAtIndexOperation(m_firstRequest, side == Before ? m_minPage - 1 : m_maxPage + 1, this));
    return m_further[side].operation();
}

void EpisodePages::clear()
{
    for (RequestSlot *slot : {&m_first, &m_further[Before], &m_further[Behind]})
        slot->cancel();
    m_firstRequest = nullptr;
    m_list = m_waitingPage = nullptr;
}

void EpisodePages::setDragged(bool isDragged)
{
    m_isDragged = isDragged;
    if (m_waitingPage)
        merge(Before, std::exchange(m_waitingPage, nullptr));
}

void EpisodePages::didDownloadedJsonData(const std::shared_ptr<JsonHttpOperation> &sender, const QVariant &object, const Error &error)
{
    const Page page = error ? nullptr : record<PhoneJsonPageableData>(object);
    if (const auto request = m_firstRequest; request && sender == request) {
        if (isUsable(page))
            m_list = page;
        m_listener.firstPageAnswered(*request, page, error);
    } else if (m_further[Before].accepts(sender)) {
        merge(Before, page);
    } else if (m_further[Behind].accepts(sender)) {
        merge(Behind, page);
    }
}

void EpisodePages::merge(Side side, const Page &page)
{
    if (!isUsable(page))
        return m_listener.furtherPageAnswered(side, page, 0);
    if (side == Before && m_isDragged) {
        m_waitingPage = page;
        return;
    }
    const qsizetype held = episodes().size();
    if (side == Before) {
        m_list->pushFront(*page);
        --m_minPage;
    } else {
        m_list->pushBack(*page);
        m_list->isOver = episodes().size() == held;     // a page without anything new is the end, too
        ++m_maxPage;
    }
    m_listener.furtherPageAnswered(side, page, int(episodes().size() - held));
}
