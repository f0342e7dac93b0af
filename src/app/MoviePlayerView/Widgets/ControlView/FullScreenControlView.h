#pragma once
#include "MoviePlayerView/Widgets/ControlView/BaseControlView.h"
#include "MoviePlayerView/Widgets/Panels/InteractiveOverlay.h"

// The controls of a player in full screen: with its definitions, and sheets that slide in over the picture.
class FullScreenControlView : public BaseControlView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(FullScreenControlView, QString, definitionButton)         // the name of the definition that plays
    SHOWS(FullScreenControlView, InteractiveOverlay *, overlayView)
public:
    using BaseControlView::BaseControlView;

    void setDefineButton(const QList<std::shared_ptr<PhoneVideoSource>> &sources, int definition);
    void hideFullScreenSubView();                       // every sheet, at once
    virtual void setisLock() {}                         // after OrvoPlayerUtils' lock has changed

    void clickControlButton(int tag) override;
protected:
    virtual void didChooseDefinition() {}
private:
    void chooseDefinition();
    QList<std::shared_ptr<PhoneVideoSource>> m_defineList;
    std::shared_ptr<PhoneVideoSource> m_defineObject;
};
