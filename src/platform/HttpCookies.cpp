#include "platform/HttpTransfer.h"
#include <QMutex>
#include <QNetworkCookie>
#include <QNetworkCookieJar>

// One jar for the process.
static QMutex mutex;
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
    const QMutexLocker locker(&mutex);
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
        const QMutexLocker locker(&mutex);
        jar()->setCookiesFromUrl(QNetworkCookie::parseCookies(value), response.url);
        hasCookies = true;
    }
}

void clearCookies()
{
    const QMutexLocker locker(&mutex);
    jar().reset(new QNetworkCookieJar);
    hasCookies = false;
}
