#pragma once
#include "MoviePlayerView/VODPlayer/Casting/RendererList.h"
#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"

// The renderers in a row over the full-screen player.
class FullscreenDLNAChoiceView : public SlideChoiceView
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QAbstractItemModel *renderers READ renderers CONSTANT)
public:
    using SlideChoiceView::SlideChoiceView;
    RendererList *renderers() { return &m_renderers; }
    void addObserverForDLNAChoice(std::function<void(const MediaDevicePtr &)> block) { m_renderers.choiceBlock = std::move(block); }

    Q_INVOKABLE void didClickedDeviceButton(int index)
    {
        if (m_renderers.choose(index))
            slideAway();
    }

private:
    RendererList m_renderers{this};
};
