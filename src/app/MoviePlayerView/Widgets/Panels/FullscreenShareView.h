#pragma once
#include "MoviePlayerView/Widgets/Panels/SlideChoiceView.h"
#include "WebPages/Share/Sharing.h"
#include <memory>

class PhoneVideoInfo;

// The places to share to, over a player in full screen. It comes with slideFrom(FromBottom, controls).
class FullscreenShareView : public SlideChoiceView
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit FullscreenShareView(QObject *parent = nullptr);
    static FullscreenShareView *shareViewWithContent(const QString &content, const QString &title, const QString &shareImg,
                                                     const QString &shareUrl, const QString &videoId);
    void setShareInfo(const std::shared_ptr<PhoneVideoInfo> &info);
    Q_INVOKABLE void onButtonClicked(int tag);          // it goes when the picture is there
private:
    Sharing::Item m_item;
    bool m_isSharing = false;
};
