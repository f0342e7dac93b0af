#pragma once
#include "DevicePanel/DevicePanel.h"
#include <QQuickView>

class ModalStack;

// The phone's screen as a window. It turns with the pages; F1 opens the panel with the phone's surroundings.
class PhoneView : public QQuickView
{
public:
    explicit PhoneView(ModalStack *pages);
    void comeForward(const QByteArray &token);          // the desktop's, for what the viewer did in another program
protected:
    void keyPressEvent(QKeyEvent *event) override;
    void keyReleaseEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
private:
    void turn(int orientation);
    void showPanel();
    void scroll(int key);
    struct { quint64 time = 0; int key = 0; } m_released;
    DevicePanel panel;
    std::unique_ptr<QQuickView> panelWindow;
};
