#pragma once
#include "platform/Error.h"
#include <QImage>
#include <functional>

// Between the image downloader and the pictures of the looks.
namespace ImageDownloader {
using DataCompletion = std::function<void(const QByteArray &data, const Error &error)>;
void fetchData(const QString &key, DataCompletion completion);     // main thread; only what is a picture is an answer, and kept
QImage decode(const QByteArray &data, const QSize &cover = {});    // no larger than it takes to cover that size
}
