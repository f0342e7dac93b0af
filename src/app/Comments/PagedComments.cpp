#include "Comments/PagedComments.h"

void PagedComments::loadFirstPage()
{
    m_nextPage.cancel();
    const auto arrived = [this](const std::shared_ptr<CommentConn> &list, Outcome outcome) {
        m_nextPage.cancel();                            // one that was asked for meanwhile continues the old list
        m_held = list;
        didLoadFirstPage(outcome);
    };
    m_firstPage.ask(buildFirstPage(), [=](const auto &reply) { arrived(reply, Loaded); },
                    [=, this](const NoAnswer &why) { why.refusal ? arrived(nullptr, Refused) : didLoadFirstPage(Failed); }, [this] {
        if (!m_held)                                    // what is there stays
            loadFirstPage();
    });
}

bool PagedComments::loadNextPage()
{
    if (isOverOrEmpty())
        return false;
    m_nextPage.ask(m_held->buildNextPageOperation(buildFirstPage()), [this](const auto &reply) {
        m_held->pushBack(*reply);
        didLoadNextPage(Loaded);
    }, [this](const NoAnswer &why) { didLoadNextPage(why.refusal ? Refused : Failed); });
    return true;
}

void PagedComments::clear()
{
    m_firstPage.cancel();
    m_nextPage.cancel();
    m_held = nullptr;
}
