#pragma once
#include "UIHelpper/Pages/BaseViewController.h"
#include "UIHelpper/Views/RowList.h"
#include <QImage>
#include <QUrl>

// The pictures in the user's pictures folder, newest first; of the one that is picked, the viewer chooses a square.
class PhotoLibraryViewController : public BaseViewController
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(PhotoLibraryViewController, QString, emptyFolder)    // its path, when it has no pictures
    SHOWS(PhotoLibraryViewController, QString, picture)        // the picked one, as a data address
    Q_PROPERTY(QAbstractItemModel *photos READ photos CONSTANT)        // "url"
public:
    using BaseViewController::BaseViewController;
    std::function<void(const QImage &editedImage)> didFinishPicking;   // at most 640 pixels wide; the page goes by itself
    RowList *photos() { return &m_photos; }
    void viewDidLoad() override;
    Q_INVOKABLE void pick(const QUrl &file);
    Q_INVOKABLE void back();                            // from the square to the pictures, from there away
    Q_INVOKABLE void choose(const QRectF &part);        // as fractions of the picture's width and height
private:
    void showPicked(const QImage &image, const QString &address);
    RowList m_photos{this};
    QImage m_picked;
};
