#include "MoviePlayerView/VODPlayer/VideoView/SmallControlView.h"

SmallControlView::SmallControlView(QObject *parent) : BaseControlView(parent)
{
    isControlHide = true;
    isPlayButtonHidden = true;
    isNavViewHidden = true;
    isControlViewHidden = true;
}

void SmallControlView::ControlLayerShowMode(int mode)
{
    replaceView<decltype(authResultView), VideoAuthResultView>(authResultView, nullptr);
    replaceView<decltype(errorView), ErrorTipsView>(errorView, nullptr);
    BaseControlView::ControlLayerShowMode(mode);
}

void SmallControlView::setControlViewHide(bool hide, int style)
{
    if (hide && (errorView || authResultView))          // the back button is the way out
        return;
    BaseControlView::setControlViewHide(hide, style);
    isNavViewHidden = hide;
    isControlViewHidden = hide;
    isPlayButtonHidden = hide;
    if (isInFreeTry)
        freeTryTips->isHidden = !hide;
}

bool SmallControlView::canRespondToTouchEvents() const
{
    return !authResultView && !errorView && BaseControlView::canRespondToTouchEvents();
}

// The panel lies under the bar at the top, so that the viewer can leave.
void SmallControlView::makeRoomForPanel()
{
    isPanelUnderCast = DLNAManager::sharedManager().isDLNAIng();
    isLoadingViewHidden = true;
    freeTryTips->isHidden = true;
}

void SmallControlView::showAuthentication(int errorCode, const QString &errorMsg, const QString &additionalInfo,
                                          const QList<std::shared_ptr<AuthFailedButtonData>> &middleButton,
                                          const VideoAuthResultView::Button &bottomButton, qint64)
{
    makeRoomForPanel();
    auto *panel = new VideoAuthResultView(errorCode, errorMsg, additionalInfo, middleButton, bottomButton);
    panel->setParent(this);
    panel->buttonAction = [this](const VideoAuthenResultButton &button) {
        authResultButtonClickAction(button.tag, button.buttonDesc);
    };
    replaceView(authResultView, panel);
}

void SmallControlView::showError(int code, const QString &message, std::function<void(int)> completion)
{
    const bool hasNoNetwork = code == -1009, isForeignCountry = code == 100023;
    makeRoomForPanel();
    ErrorTipsView *panel = ErrorTipsView::errorView(message, isForeignCountry ? "areaerror-icon" : "playererror-fail-icon",
                                                    !isForeignCountry, !isForeignCountry && !hasNoNetwork);
    panel->setParent(this);
    panel->errBlock = std::move(completion);
    replaceView(errorView, panel);
}

QString SmallControlView::deviceName() const
{
    const QString name = BaseControlView::deviceName();
    return name.size() > 20 ? name.left(19) + "..." : name;
}

#include "moc_SmallControlView.cpp"
