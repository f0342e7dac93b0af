#pragma once
#include "UIHelpper/Pages/BaseViewController.h"

// An item of the application store. This phone's store is simulated, and knows of an item only its number.
class StoreProductViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(StoreProductViewController, QString, detail)
public:
    using BaseViewController::BaseViewController;
};
