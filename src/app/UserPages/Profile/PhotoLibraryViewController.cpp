/*
 * Lists the pictures of a folder, reads the one that is picked and cuts a square from it for the
 * caller. Searching and decoding run on a background queue, and their results come back to the
 * main thread, where the page may be gone by then. m_picked tells the two states apart: null means
 * the list is shown, an image means the square is being chosen.
 */
#include "UserPages/Profile/PhotoLibraryViewController.h"
#include "UIHelpper/Alerts/Toast.h"
#include "UIHelpper/Pictures/Images.h"
#include "platform/RunLoop.h"
#include <QDateTime>
#include <QDirIterator>
#include <QImageReader>
#include <QPainter>
#include <QPointer>
#include <QStandardPaths>

static QList<QVariantMap> photosIn(const QString &folder)
{
    static constexpr qsizetype most = 5000;
    QList<std::pair<QDateTime, QString>> found;
    QDirIterator files(folder, {"*.jpg", "*.jpeg", "*.png", "*.gif", "*.bmp"}, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        const QFileInfo file = files.nextFileInfo();
        found.emplace_back(file.lastModified(), file.filePath());
    }
    // Pairs compare by time first and by path on a tie. Sorting comes before the cut, so the files
    // beyond the limit are the oldest.
    std::ranges::sort(found, std::greater());
    QList<QVariantMap> rows;
    for (const auto &[time, path] : found.mid(0, most))
        rows << QVariantMap{{"url", QUrl::fromLocalFile(path)}};
    return rows;
}

// Upright, on white, and no larger than zooming in needs.
static QImage readPhoto(const QString &path)
{
    // An address that isn't a local file arrives as an empty path and ends here too.
    if (!QFileInfo(path).isFile())
        return {};
    QImageReader reader(path);
    reader.setAutoTransform(true);
    // A picture with the wrong file extension can still be read.
    reader.setDecideFormatFromContent(true);
    // 6000 by 4000 pixels are read as 2560 by 1706. If the reader can't tell the size, it is
    // negative and nothing is scaled.
    if (const QSize size = reader.size(); std::max(size.width(), size.height()) > 2560)
        reader.setScaledSize(size.scaled(2560, 2560, Qt::KeepAspectRatio));     // as it is read: whole it may be too large
    QImage photo = reader.read();
    if (photo.isNull())
        return {};
    // With a ratio of 2 the picture would be drawn at half its size and leave the rest white.
    photo.setDevicePixelRatio(1);
    QImage opaque = imageWithColor(Qt::white, photo.size());
    QPainter(&opaque).drawImage(0, 0, photo);
    return opaque.convertToFormat(QImage::Format_RGB32);
}

void PhotoLibraryViewController::viewDidLoad()
{
    insertCustomNavigationBar();
    showPicked({}, {});
    onGlobalQueue([self = QPointer(this), folder = QStandardPaths::writableLocation(QStandardPaths::PicturesLocation)] {
        // The folder is searched while the capture is made, still on the background queue; only
        // the finished rows cross over.
        onMainThread([self, folder, rows = photosIn(folder)] {
            if (!self)
                return;
            self->m_photos.setRows(rows);
            self->emptyFolder = rows.isEmpty() ? folder : QString();
        });
    });
}

void PhotoLibraryViewController::pick(const QUrl &file)
{
    showWithLabel({});
    onGlobalQueue([self = QPointer(this), path = file.toLocalFile()] {
        const QImage photo = readPhoto(path);
        // The data address is also made here, before the main thread takes over, since encoding a
        // large picture would hold up the window.
        onMainThread([self, photo, address = dataAddress(photo)] {
            if (!self)
                return;
            // The progress has to end whether or not the picture could be read.
            self->hideHUD();
            photo.isNull() ? showToastWithMessage(self, "无法读取这张图片") : self->showPicked(photo, address);
        });
    });
}

// Switches between both states: an empty image brings back the list with its close button, a
// picture brings the square with a back button.
void PhotoLibraryViewController::showPicked(const QImage &image, const QString &address)
{
    m_picked = image;
    picture = address;
    setNavigationBarTitle(image.isNull() ? "照片" : "移动和缩放");
    image.isNull() ? setCloseButton([this] { back(); }) : setBackButton([this] { back(); });
}

void PhotoLibraryViewController::back()
{
    if (m_picked.isNull())
        dismissViewController();
    else
        onNextTurn(this, [this] { showPicked({}, {}); });      // this may be the action that it replaces
}

void PhotoLibraryViewController::choose(const QRectF &part)
{
    if (m_picked.isNull())
        return;
    const int width = m_picked.width(), height = m_picked.height();
    // The side follows the part's width alone and is held to the shorter edge; the corner is then
    // moved so that the square stays inside. In a picture of 2000 by 1000, a part at x 0.9 with
    // width 0.5 gives a side of 1000, and its left edge moves from 1800 to 1000.
    const int side = std::clamp(qRound(part.width() * width), 1, std::min(width, height));
    const QImage square = m_picked.copy(std::clamp(qRound(part.x() * width), 0, width - side),
                                        std::clamp(qRound(part.y() * height), 0, height - side), side, side);
    dismissViewController();
    // Taking the callback out first means that it runs at most once. Smaller squares are passed on
    // as they are, not enlarged.
    if (const auto finished = std::exchange(didFinishPicking, nullptr))
        finished(side > 640 ? square.scaled(640, 640, Qt::KeepAspectRatio, Qt::SmoothTransformation) : square);
}
