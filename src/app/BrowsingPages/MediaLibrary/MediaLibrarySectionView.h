#pragma once
#include "ServiceApi/MediaLibrary.h"
#include "UIHelpper/Views/Shows.h"
#include <QtQml/qqmlregistration.h>

// The bar at the foot of the library's filters. It shows either the sort buttons or one line that sums up what is chosen.
class MediaLibrarySectionView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(MediaLibrarySectionView, QStringList, buttons)
    SHOWS(MediaLibrarySectionView, int, selectedButton)         // its place; -1: none
    SHOWS(MediaLibrarySectionView, QString, total)
    SHOWS(MediaLibrarySectionView, QString, statusItemButton)   // the summary
    SHOWS(MediaLibrarySectionView, bool, isAnimated)
    SHOWS(MediaLibrarySectionView, bool, isStatusBarShown)
    SHOWS(MediaLibrarySectionView, bool, shadow)
    Q_PROPERTY(int height MEMBER height CONSTANT)
public:
    using Chosen = QMap<QString, std::shared_ptr<FilterItem>>;  // by the filter's type
    static constexpr int height = 40;
    static bool restricts(const std::shared_ptr<FilterItem> &item) { return item && text(item->id) != QLatin1String("-1"); }

    explicit MediaLibrarySectionView(QObject *parent = nullptr);
    void setBlock(std::function<void(int tag)> block) { m_selBlock = std::move(block); }
    int selectedTag() const;                            // the list's "order"
    Q_INVOKABLE void onButtonClick(int button);

    void setStatusBarItems(const Chosen &filterParams);
    void showStatusBar(bool animated) { isAnimated = animated; isStatusBarShown = true; }
    void hideStatusBar(bool animated) { isAnimated = animated; isStatusBarShown = false; }
    void setContent(const QVariant &count) { total = QStringLiteral("共%1个筛选结果").arg(text(count)); }

private:
    std::function<void(int)> m_selBlock;
    Chosen m_filterParams;
};
