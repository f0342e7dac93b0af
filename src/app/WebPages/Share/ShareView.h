#pragma once
#include "PlayerState/OrvoPlayerUtils.h"
#include "UIHelpper/Alerts/BottomPanel.h"
#include "WebPages/Share/Sharing.h"
#include <QtQml/qqmlregistration.h>

// The places to share to, on a strip that rises over the whole window. The window owns it until it has closed.
class ShareView : public BottomPanel
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(ShareView, bool, isVer)
public:
    explicit ShareView(QObject *parent = nullptr) : BottomPanel(parent) { shrinksPages = false; }
    // From any thread. A player doesn't turn under the vertical one.
    static void showVerticalShareView(const QString &content, const QString &title, const QString &shareImageUrl,
                                      const QString &shareUrl, const QString &videoId);
    static void showHorizontalShareView(const QString &content, const QString &title, const QString &shareImageUrl,
                                        const QString &shareUrl, const QString &videoId);

    Q_INVOKABLE void clickShareButton(int tag);         // it closes when the picture is there
    void hide();
    void cancel() override { hide(); }

private:
    static void show(const Sharing::Item &item, bool isVertical);
    void close();
    Sharing::Item m_item;
    Holds::Hold m_rotateLock;
    bool m_isSharing = false;
};
