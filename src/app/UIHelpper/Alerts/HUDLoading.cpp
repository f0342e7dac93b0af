#include "UIHelpper/Alerts/HUDLoading.h"
#include "UIHelpper/Views/Face.h"
#include "platform/RunLoop.h"

static ProgressHUD *panelOf(const QObject *view)
{
    for (ProgressHUD *panel : view->findChildren<ProgressHUD *>(Qt::FindDirectChildrenOnly))
        if (!panel->isLeaving)
            return panel;
    return nullptr;
}

static ProgressHUD *show(QObject *view, const QString &text, const QString &image, int milliseconds)
{
    if (ProgressHUD *old = panelOf(view))
        removeCover(old);
    auto *panel = new ProgressHUD(view);
    panel->label = text;
    panel->image = image;
    coverView(view, panel);
    if (milliseconds)
        DelayedCalls::after(milliseconds / 1000.0, panel, [panel] { panel->hide(); });
    return panel;
}

void ProgressHUD::hide()
{
    isLeaving = true;
    DelayedCalls::after(0.3, this, [this] { removeCover(this); });
}

ProgressHUD *showWithLabel(QObject *view, const QString &text) { return show(view, text, {}, 0); }
void showWithToast(QObject *view, const QString &text) { show(view, text, "notice-success", 3000); }
void showErrorToast(QObject *view, const QString &text) { show(view, text, "notice-fail", 1000); }
void showResult(QObject *view, const QString &text, bool isSuccess) { show(view, text, isSuccess ? "notice-success" : "notice-fail", 2000); }

void hideHUD(QObject *view)
{
    if (ProgressHUD *panel = panelOf(view))
        panel->hide();
}

bool isWaiting(const QObject *view)
{
    const ProgressHUD *panel = panelOf(view);
    return panel && panel->image.value().isEmpty();
}

void stopWaiting(QObject *view)
{
    if (isWaiting(view))
        hideHUD(view);
}

bool isAtWork(const QObject *view)
{
    const ProgressHUD *panel = panelOf(view);
    return panel && panel->image != "notice-fail";
}

QString hudOn(const QObject *view)
{
    const ProgressHUD *panel = panelOf(view);
    return panel ? panel->label.value() : QString();
}
