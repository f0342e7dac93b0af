#pragma once
#include "NewSearchViewController/Cells/SearchBaseCell.h"

// Says that nothing was found, and heads the guesses.
class SearchNoResultHeaderView : public SearchRowView
{
    Q_OBJECT
    QML_ELEMENT
    SHOWS(SearchNoResultHeaderView, QString, message)
public:
    explicit SearchNoResultHeaderView(const QString &searchText = {}, QObject *parent = nullptr) : SearchRowView(parent)
    {
        height = 253;
        message = QStringLiteral("抱歉,未找到 \"") + searchText + QStringLiteral("\" 相关视频");
    }
};

// Over the whole page when a search has failed.
class SearchErrorResultView : public QObject
{
    Q_OBJECT
    QML_ELEMENT
public:
    using QObject::QObject;
    std::function<void()> errorRestartRequest;
    Q_INVOKABLE void tapGestureAction() { if (errorRestartRequest) errorRestartRequest(); }
};

// While the viewer types and the service has nothing to suggest.
class SearchNoSuggestHeaderView : public SearchRowView
{
    Q_OBJECT
    QML_ELEMENT
public:
    explicit SearchNoSuggestHeaderView(QObject *parent = nullptr) : SearchRowView(parent) { height = 129; }
    std::function<void()> searchAllResultAction;
    Q_INVOKABLE void searchAllButtonAction() { if (searchAllResultAction) searchAllResultAction(); }
};
