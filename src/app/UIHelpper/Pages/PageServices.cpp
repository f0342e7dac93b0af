#include "NetworkModel/Ask.h"
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Alerts/Toast.h"
#include "platform/RunLoop.h"

void BaseViewController::setNavigationBarTitle(const QString &text, const QColor &titleColor, int fontSize)
{
    navigationBar->titleLabel = text;
    navigationBar->titleColor = titleColor;
    navigationBar->titleSize = fontSize;
}

void BaseViewController::setCloseButton(std::function<void()> action)
{
    setLeftButtonImage("close-icon", {}, std::move(action));
}

BarButton *BaseViewController::setBackAndCloseButton(std::function<void()> backAction, std::function<void()> closeAction)
{
    navigationBar->setBackButton(std::move(backAction));
    navigationBar->closeButton->setAction(std::move(closeAction));
    navigationBar->closeButton->isHidden = true;
    return navigationBar->closeButton;
}

BarButton *BaseViewController::setRightButton(const QString &title, const QString &selectedTitle, std::function<void()> action)
{
    navigationBar->rightButton->title = title;
    navigationBar->rightButton->selectedTitle = selectedTitle;
    navigationBar->setRightButton([this, action = std::move(action)] {
        if (!isAtWork(this))                            // what runs isn't started twice
            action();
    });
    return navigationBar->rightButton;
}

static void setImages(BarButton *button, const QString &image, const QString &selectImage, std::function<void()> action)
{
    button->image = image;
    button->selectedImage = selectImage;
    button->setAction(std::move(action));
}

void BaseViewController::setLeftButtonImage(const QString &image, const QString &selectImage, std::function<void()> action)
{
    setImages(navigationBar->backButton, image, selectImage, std::move(action));
}

void BaseViewController::setRightButtonImage(const QString &image, const QString &selectImage, std::function<void()> action)
{
    setImages(navigationBar->rightButton, image, selectImage, std::move(action));
}

CustomNavigationBar *BaseViewController::insertCustomNavigationBar()
{
    hasNavigationBar = true;
    return navigationBar;
}

void BaseViewController::showWithLabel(const QString &text) { ::showWithLabel(this, text); }
void BaseViewController::showWithToast(const QString &text) { ::showWithToast(this, text); }
void BaseViewController::showErrorToast(const QString &text) { ::showErrorToast(this, text); }
void BaseViewController::hideHUD() { ::hideHUD(this); }

bool BaseViewController::processJsonResponse(const NoAnswer &why)
{
    QObject *root = modalStack();
    if (!root)
        root = this;
    if (!why.refusal) {
        onNextTurn(root, [root] { showToastWithMessage(root, "网络连接失败"); });
        return true;
    }
    const qint64 code = why.code();
    if (code >= 10001 && code <= 10010)
        return false;
    showToastWithMessage(root, QStringLiteral("服务端返回错误:%1, message=%2").arg(code).arg(text(why.refusal->err_msg)));
    return true;
}
