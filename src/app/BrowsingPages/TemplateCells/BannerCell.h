#pragma once
#include "BrowsingPages/TemplateCells/CycleScrollView.h"
#include "BrowsingPages/TemplateCells/TemplateCellItemView.h"
#include "UIHelpper/Widgets/CustomPageControl.h"
#include "UIHelpper/Views/ViewList.h"

// Large pictures that take turns.
class BannerCell : public TemplateBaseCell
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(BannerCell, QString, titleLabel)              // of the picture on display
    OWNS(CustomPageControl, pageControl)
    OWNS(CycleScrollView, scrollView)
    Q_PROPERTY(QAbstractItemModel *viewsArray READ viewsArray CONSTANT)
public:
    explicit BannerCell(QObject *parent = nullptr);
    QAbstractItemModel *viewsArray() { return &m_viewsArray; }
    void startAutoScrollTimer() override { scrollView->startAutoScrollTimer(); }
    void stopAutoScrollTimer() override { scrollView->stopAutoScrollTimer(); }
protected:
    void fill() override;
private:
    void pageSwitch(int index);
    ViewList m_viewsArray{this};
};
