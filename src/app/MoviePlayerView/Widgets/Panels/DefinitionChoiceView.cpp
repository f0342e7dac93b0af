#include "MoviePlayerView/Widgets/Panels/DefinitionChoiceView.h"

void DefinitionChoiceView::setDefinetionList(const QList<Source> &list, const QString &currentName)
{
    m_definetionList = list;
    choiceName = currentName;
    QStringList shown;
    for (const Source &source : list)
        shown << text(source->name);
    names = shown;
}

void DefinitionChoiceView::clickDefineButton(int index)
{
    const Source chosen = m_definetionList.value(index);
    if (!chosen || text(chosen->name) == choiceName)
        return;
    removeFromSuperview();
    if (m_defineBlock)
        m_defineBlock(chosen);
}

void DefinitionChoiceView::slideAway()
{
    SlideChoiceView::slideAway();
    if (m_defineBlock)
        m_defineBlock(nullptr);
}

#include "moc_DefinitionChoiceView.cpp"
