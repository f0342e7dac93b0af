#pragma once
#include "ServiceApi/Template.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>
#include <functional>

using Card = std::shared_ptr<TemplateData>;

// A row of a page that the service lays out: one section. By itself it shows nothing, for kinds that aren't known here.
class TemplateBaseCell : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(TemplateBaseCell, int, height)                // the page decides on it
    SHOWS(TemplateBaseCell, bool, isSelectable)         // and whether a tap anywhere on the row counts
public:
    using TapBlock = std::function<void(const Card &)>;
    using QObject::QObject;

    // What the row shows from now on; nothing of what it showed before is left.
    void setContent(const SafeArrayPtr &content, TapBlock tapBlock);
    Q_INVOKABLE void onButtonClick(int tag);            // the button of the card at that place
    QList<Card> datas() const { return m_datas; }

    // For rows that move by themselves, while they are on screen.
    bool isInView = true;                               // its list isn't scrolled away from it
    virtual void startAutoScrollTimer() {}
    virtual void stopAutoScrollTimer() {}

protected:
    virtual void fill() {}
    const TemplateData &first() const;                  // an empty card when there is none

private:
    QList<Card> m_datas;
    TapBlock m_tapBlock;
};
