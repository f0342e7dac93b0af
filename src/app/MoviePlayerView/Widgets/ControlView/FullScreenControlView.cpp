#include "MoviePlayerView/Widgets/ControlView/FullScreenControlView.h"
#include "MoviePlayerView/Widgets/Panels/DefinitionChoiceView.h"

void FullScreenControlView::setDefineButton(const QList<std::shared_ptr<PhoneVideoSource>> &sources, int definition)
{
    m_defineList = sources;
    m_defineObject = nullptr;
    for (const auto &source : sources)
        if (!m_defineObject && integer(source->definition) == definition)
            m_defineObject = source;
    definitionButton = m_defineObject ? text(m_defineObject->name) : QString();
}

void FullScreenControlView::clickControlButton(int tag)
{
    BaseControlView::clickControlButton(tag);
    if (tag == Definition)
        chooseDefinition();
}

void FullScreenControlView::chooseDefinition()
{
    setControlViewHide(true, Fade);
    auto *chooser = new DefinitionChoiceView;
    chooser->setDefinetionList(m_defineList, m_defineObject ? text(m_defineObject->name) : QString());
    chooser->clickIndexBlock([this](const std::shared_ptr<PhoneVideoSource> &source) {
        if (source) {
            m_defineObject = source;
            clickChoiceDefine(source);
            definitionButton = text(source->name);
            didChooseDefinition();
        }
        tell(DefinitionClosed);
    });
    chooser->slideFrom(SlideChoiceView::FromBottom, this);
}

void FullScreenControlView::hideFullScreenSubView()
{
    for (QObject *sheet : QList(sheets.views()))
        static_cast<SlideChoiceView *>(sheet)->removeFromSuperview();
}

#include "moc_FullScreenControlView.cpp"
