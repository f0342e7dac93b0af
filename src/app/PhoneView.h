#pragma once
#include "DevicePanel/DevicePanel.h"
#include "UIHelpper/Input/TabKey.h"
#include <QQuickView>
#include <xcb/xproto.h>

class ModalStack;

// The phone's screen as a window. It turns with the pages; F1 opens the panel with the phone's surroundings.
class PhoneView : public QQuickView
{
public:
    explicit PhoneView(ModalStack *pages);
    void comeForward(const QByteArray &token);          // the desktop's, for what the viewer did in another program
protected:
    bool nativeEvent(const QByteArray &type, void *message, qintptr *result) override;
    void resizeEvent(QResizeEvent *event) override;
    void keyPressEvent(QKeyEvent *event) override;
    void keyReleaseEvent(QKeyEvent *event) override;
    void mousePressEvent(QMouseEvent *event) override;
    void wheelEvent(QWheelEvent *event) override;
private:
    void turn(int orientation);
    void fitIntoScreen();
    bool isGrown() const;
    void showInMiddle();
    void showPanel();
    bool isOnButton() const;                            // the keys are
    void scroll(int key);
    QSize m_phone;
    bool m_wasGrown = false;
    struct { quint64 time = 0; int key = 0; } m_released;
    struct { xcb_timestamp_t time = 0; xcb_keycode_t key = 0; bool isRepeated = false; } m_native;
    TabKey tabKey;
    DevicePanel panel;
    std::unique_ptr<QQuickView> panelWindow;
};
