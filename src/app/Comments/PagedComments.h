#pragma once
#include "NetworkModel/Ask.h"
#include "ServiceApi/Comments.h"

// Comments that come page by page.
class PagedComments
{
public:
    enum Outcome { Loaded, Refused, Failed };
    std::function<OperationPtr()> buildFirstPage;
    std::function<void(Outcome)> didLoadFirstPage, didLoadNextPage;

    void loadFirstPage();                               // a next page on its way is called off
    bool loadNextPage();                                // false: there is none to ask for
    void cancelFirstPage() { m_firstPage.cancel(); }
    void clear();                                       // forgets the list and what is on its way

    QList<std::shared_ptr<CommentData>> comments() const { return records<CommentData>(m_held ? m_held->data : QVariant()); }
    bool isOverOrEmpty() const { return !m_held || m_held->isOver || m_held->count() == 0; }

private:
    Ask<CommentConn> m_firstPage, m_nextPage;
    std::shared_ptr<CommentConn> m_held;                // the first page, with the later ones merged in
};
