#include "MoviePlayerView/Widgets/Panels/VideoAuthResultView.h"
#include "UIHelpper/Views/Colors.h"

static QString inColor(const QString &words, const QColor &color)
{
    return words.isEmpty() ? QString() : QStringLiteral("<font color=\"%1\">%2</font>").arg(color.name(), words.toHtmlEscaped());
}

QString VideoAuthResultView::parsingAuthResultMessage(const QString &message)
{
    QString styled;
    bool isGold = false;
    for (const QString &piece : message.split('*')) {
        styled += isGold ? inColor(piece, Colors().gold) : piece.toHtmlEscaped();
        isGold = !isGold;
    }
    return styled;
}

QString VideoAuthResultView::getAttributeString(const QString &bottomTitle)
{
    const QStringList parts = bottomTitle.split('&');
    if (parts.size() != 2)
        return inColor(bottomTitle, Colors().gold);
    return inColor(parts[0], Colors().gold) + ' ' + inColor(parts[1], Colors().faint);
}

VideoAuthenResultButton::VideoAuthenResultButton(const AuthFailedButtonData &data, QObject *parent)
    : QObject(parent), tag(int(integer(data.tag))), buttonDesc(text(data.desc))
{
    title = text(data.title);
}

// A refusal with nothing to be done about it shows its message alone.
VideoAuthResultView::VideoAuthResultView(int, const QString &errorMsg, const QString &additionalInfo,
                                         const QList<std::shared_ptr<AuthFailedButtonData>> &middleButton,
                                         const Button &bottomButton)
{
    authResultLabel = parsingAuthResultMessage(errorMsg);
    if (middleButton.isEmpty() && !(bottomButton && isPresent(bottomButton->tag)))
        return;
    additionalInfoLabel = parsingAuthResultMessage(additionalInfo);
    if (!middleButton.isEmpty())
        authButtonLeft = new VideoAuthenResultButton(*middleButton[0], this);
    if (middleButton.size() > 1)
        authButtonRight = new VideoAuthenResultButton(*middleButton[1], this);
    if (bottomButton && !text(bottomButton->title).isEmpty()) {
        authButtonBottom = new VideoAuthenResultButton(*bottomButton, this);
        authButtonBottom->title = getAttributeString(text(bottomButton->title));
    }
}

#include "moc_VideoAuthResultView.cpp"
