#include "UserPages/Centre/UserTopView.h"
#include "ServiceApi/UserInfoData.h"
#include "UIHelpper/Pictures/ImageDownloader.h"
#include <QPointer>

void UserTopView::setTopTips(const QString &text, const QString &imageName, int tipsMode)
{
    if (tipsMode < TextMode || tipsMode > BtnMode)
        return;
    tips = tipsMode == BtnMode ? QString() : text;
    tipBtn = tipsMode == TextMode ? QString() : imageName;
}

void UserTopView::showDefault()
{
    m_userId = m_wantedAvatar = m_wantedVip = QString();
    avatar = QString();
    vip = QString();
    nickname = "点击登录";
    setTopTips("登录后可同步播放记录、我的收藏", {}, TextMode);
}

void UserTopView::showUser(const UserInfoData &user)
{
    const bool isVip = integer(user.isVip) != 0;
    nickname = text(user.nickname);
    if (std::exchange(m_userId, text(user.uid)) != text(user.uid))
        avatar = QString();
    m_wantedAvatar = text(user.avatar);
    m_wantedVip = integer(user.vipInfo->showVipIcon) ? text(isVip ? user.vipInfo->vipIcon : user.vipInfo->notVipIcon) : QString();
    if (vip != m_wantedVip)
        vip = QString();
    fetch(m_wantedAvatar);
    fetch(m_wantedVip);
    if (isVip)
        setTopTips(text(user.vipExpiretime), "UserRenewal", integer(user.isRenew) ? TextBtnMode : TextMode);
    else
        setTopTips({}, "UserPaymentVip", BtnMode);
}

// A picture that can't be had leaves the one before.
void UserTopView::fetch(const QString &url)
{
    if (url.isEmpty())
        return;
    ImageDownloader::download(url, [self = QPointer(this), url](const QImage &image, const Error &) {
        if (!self || image.isNull())
            return;
        if (url == self->m_wantedAvatar)
            self->avatar = url;
        if (url == self->m_wantedVip)
            self->vip = url;
    });
}
