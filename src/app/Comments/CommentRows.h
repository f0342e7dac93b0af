#pragma once
#include "ServiceApi/Comments.h"
#include <QAbstractListModel>

using CommentPtr = std::shared_ptr<CommentData>;

// The rows of a list of comments, section after section. They change in place, so the list keeps its position.
class CommentRows : public QAbstractListModel
{
public:
    CommentRows(const QStringList &headers, QObject *parent);   // a section each

    const QList<CommentPtr> &section(int section) const { return m_sections[section]; }
    void setSection(int section, const QList<CommentPtr> &comments);
    int firstRow(int section) const;
    int sectionOf(int row) const;
    CommentPtr at(int row) const;                       // none when there is no such row
    void refresh(const CommentPtr &comment);            // it has changed

    int rowCount(const QModelIndex & = {}) const override { return firstRow(int(m_sections.size())); }
    QVariant data(const QModelIndex &index, int role) const override;
    QHash<int, QByteArray> roleNames() const override;

private:
    QStringList m_headers;
    QList<QList<CommentPtr>> m_sections;
};
