#include "platform/HttpTransfer.h"
#include <QNetworkCookie>
#include <QNetworkCookieJar>
#include <mutex>

// One jar for the process.
static std::mutex cookiesLock;
static std::atomic<bool> hasCookies{false};

static std::unique_ptr<QNetworkCookieJar> &jar()
{
    static auto *const one = new std::unique_ptr<QNetworkCookieJar>(new QNetworkCookieJar);
    return *one;
}

QByteArray cookiesFor(const QUrl &url)
{
    if (!hasCookies)
        return {};
    const std::lock_guard guard(cookiesLock);
    QByteArrayList texts;
    for (const QNetworkCookie &cookie : jar()->cookiesForUrl(url))
        texts << cookie.toRawForm(QNetworkCookie::NameAndValueOnly);
    return texts.join("; ");
}

void keepCookies(const HttpResponse &response)
{
    for (const auto &[name, value] : response.headers) {
        if (name.compare("Set-Cookie", Qt::CaseInsensitive) != 0)
            continue;
        const std::lock_guard guard(cookiesLock);
        jar()->setCookiesFromUrl(QNetworkCookie::parseCookies(value), response.url);
        hasCookies = true;
    }
}

void clearCookies()
{
    const std::lock_guard guard(cookiesLock);
    jar().reset(new QNetworkCookieJar);
    hasCookies = false;
}
