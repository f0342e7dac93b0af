#pragma once
#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"
#include "ServiceApi/Videos.h"

// The definitions of the video that plays, in a row.
class DefinitionChoiceView : public SlideChoiceView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(DefinitionChoiceView, QStringList, names)
    SHOWS(DefinitionChoiceView, QString, choiceName)    // what is being watched
public:
    using SlideChoiceView::SlideChoiceView;
    using Source = std::shared_ptr<PhoneVideoSource>;
    void setDefinetionList(const QList<Source> &list, const QString &currentName);
    void clickIndexBlock(std::function<void(const Source &)> block) { m_defineBlock = std::move(block); }  // null: closed
    Q_INVOKABLE void clickDefineButton(int index);
    void slideAway() override;
private:
    QList<Source> m_definetionList;
    std::function<void(const Source &)> m_defineBlock;
};
