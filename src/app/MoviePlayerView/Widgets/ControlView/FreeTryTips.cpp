#include "MoviePlayerView/Widgets/ControlView/FreeTryTips.h"
#include "platform/RunLoop.h"

static QString textOr(const QVariant &given, const QString &otherwise)
{
    const QString value = text(given);
    return value.isEmpty() ? otherwise : value;
}

void FreeTryTips::setTipsContent(const std::shared_ptr<const AuthFailedButtonData> &data)
{
    if (!data)
        return;
    buttonData = data;
    buttonTitle = textOr(data->title, QStringLiteral("开通会员"));
    descLabel = textOr(data->info, QStringLiteral("正在试看,观看完整版请"));
    buttonTag = isPresent(data->tag) ? int(integer(data->tag)) : 10001;
    isShrunk = m_isRead = false;
}

void FreeTryTips::startReading()
{
    if (!std::exchange(m_isRead, true))
        DelayedCalls::after(5, this, [this] { isShrunk = true; });
}

#include "moc_FreeTryTips.cpp"
