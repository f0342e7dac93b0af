/*
 * Lays several lists of comments end to end as one flat list model. A model row is turned into a
 * section and a place in it by adding up the sizes of the sections before, so nothing but the
 * lists themselves is stored. setSection replaces one section with the smallest change to the
 * rows, and refresh announces a comment that was altered in place.
 */
#include "Comments/CommentRows.h"
#include "ServiceApi/UserInfoAccesser.h"
#include "ServiceApi/UserInfoData.h"

namespace CommentRole {
enum { Header = Qt::UserRole, By, Avatar, Text, Date, DeviceIcon, Up, UpStatus, HasOrigin, OriginBy, OriginText,
       VideoName, IsOwn };
}

CommentRows::CommentRows(const QStringList &headers, QObject *parent)
    : QAbstractListModel(parent), m_headers(headers), m_sections(headers.size())
{
}

int CommentRows::firstRow(int section) const
{
    int row = 0;
    for (int before = 0; before < section; ++before)
        row += int(m_sections[before].size());
    return row;
}

// Walks on while the row lies at or past the next section's start. With sections of 3 and 5 rows,
// row 2 gives section 0 and row 3 gives section 1; with 0 and 5, row 0 already gives section 1. A
// row below zero falls to the first section and one past the end to the last, where at() then
// finds no comment.
int CommentRows::sectionOf(int row) const
{
    int section = 0;
    while (section + 1 < m_sections.size() && row >= firstRow(section + 1))
        ++section;
    return section;
}

CommentPtr CommentRows::at(int row) const
{
    const int section = sectionOf(row);
    return m_sections[section].value(row - firstRow(section));
}

void CommentRows::setSection(int section, const QList<CommentPtr> &comments)
{
    QList<CommentPtr> &rows = m_sections[section];
    const int first = firstRow(section), kept = int(std::min(rows.size(), comments.size()));
    // Surplus rows go first, then the shared ones are replaced, then the new ones are added. Going
    // from 5 rows to 3 in a section that starts at 2 removes rows 5 to 6; going back inserts the
    // same two.
    if (rows.size() > kept) {
        beginRemoveRows({}, first + kept, first + int(rows.size()) - 1);
        rows.resize(kept);
        endRemoveRows();
    }
    for (int row = 0; row < kept; ++row) {
        // Pointers are compared, so a comment whose fields have changed isn't noticed here; that
        // is what refresh is for.
        if (std::exchange(rows[row], comments[row]) != comments[row])
            emit dataChanged(index(first + row), index(first + row));
    }
    if (comments.size() > kept) {
        beginInsertRows({}, first + kept, first + int(comments.size()) - 1);
        rows = comments;
        endInsertRows();
    }
}

void CommentRows::refresh(const CommentPtr &comment)
{
    // Looks through every section, as the same object may stand in more than one.
    for (int section = 0; section < m_sections.size(); ++section) {
        if (const int row = int(m_sections[section].indexOf(comment)); row >= 0)
            emit dataChanged(index(firstRow(section) + row), index(firstRow(section) + row));
    }
}

QVariant CommentRows::data(const QModelIndex &index, int role) const
{
    const CommentPtr comment = at(index.row());
    if (!comment)
        return {};
    const int section = sectionOf(index.row());
    switch (role) {
    // Just the first row of a section carries its header, so an empty section shows none.
    case CommentRole::Header: return index.row() == firstRow(section) ? m_headers[section] : QString();
    case CommentRole::By: return text(comment->commentBy);
    case CommentRole::Avatar: return text(comment->commentAvatar).remove(u'\\');
    case CommentRole::Text: return text(comment->comment);
    case CommentRole::Date: return text(comment->date);
    case CommentRole::DeviceIcon: {
        const QString from = text(comment->from);
        return (from == "pad" || from == "phone" ? from : QStringLiteral("computer")) + "-icon";
    }
    case CommentRole::Up: return integer(comment->up);
    case CommentRole::UpStatus: return flag(comment->upStatus);
    case CommentRole::HasOrigin: return bool(comment->originComment);
    case CommentRole::OriginBy: return text(comment->originComment->commentBy);
    case CommentRole::OriginText: return text(comment->originComment->comment);
    case CommentRole::VideoName: return text(comment->videoName);
    case CommentRole::IsOwn: return text(comment->commentBy) == text(UserInfoAccesser::getUserInfo()->nickname);
    }
    return {};
}

QHash<int, QByteArray> CommentRows::roleNames() const
{
    using namespace CommentRole;
    return {{Header, "header"}, {By, "commentBy"}, {Avatar, "commentAvatar"}, {Text, "comment"}, {Date, "date"},
            {DeviceIcon, "deviceIcon"}, {Up, "up"}, {UpStatus, "upStatus"},
            {HasOrigin, "hasOrigin"}, {OriginBy, "originBy"}, {OriginText, "originText"}, {VideoName, "videoName"},
            {IsOwn, "isOwn"}};
}
