#include "UIHelpper/Pages/ModalStack.h"
#include "platform/Surroundings.h"

ModalStack::ModalStack(QObject *parent) : PageStack(parent)
{
    beginAppearance(true, false);
    endAppearance();
    connect(&Surroundings::phone(), &Surroundings::orientationChanged, this, &ModalStack::attemptRotationToDeviceOrientation);
    connect(this, &PageStack::topViewControllerChanged, this, &ModalStack::attemptRotationToDeviceOrientation);
}

ModalStack::ModalStack(BaseViewController *rootViewController, QObject *parent) : ModalStack(parent)
{
    add(rootViewController, false);
}

void ModalStack::present(BaseViewController *page, bool animated, std::function<void()> completion)
{
    add(page, animated, std::move(completion));
}

void ModalStack::dismiss(BaseViewController *page, bool animated, std::function<void()> completion)
{
    if (page)
        removeFrom(page, animated, std::move(completion));
}

BaseViewController *ModalStack::presentedAround(const BaseViewController *page) const
{
    for (const QObject *around = page; around; around = around->parent())
        for (BaseViewController *one : viewControllers())
            if (one == around)
                return one;
    return nullptr;
}

BaseViewController *ModalStack::neighbour(const BaseViewController *page, int step) const
{
    return page ? viewControllers().value(viewControllers().indexOf(page) + step) : nullptr;
}

// The pages turn with the phone where the one on top allows it.
void ModalStack::attemptRotationToDeviceOrientation()
{
    const int phone = Surroundings::phone().orientation();
    if (shouldAutorotate() && supportedInterfaceOrientations() & (1 << phone))
        interfaceOrientation = phone;
    else
        turnToSupported();
}

void ModalStack::turnToSupported()
{
    const int supported = supportedInterfaceOrientations();
    if (supported && !(supported & (1 << interfaceOrientation)))
        interfaceOrientation = qCountTrailingZeroBits(uint(supported));
}
