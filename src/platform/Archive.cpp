/*
 * Turns variants into tagged bytes and back, and keeps such bytes in files without losing a good
 * one to a failed read or write. bytes() goes through put() and value() through take(); the two
 * mirror each other, so a change to one form needs the same change on the other side. readFile()
 * notes in UnreadFiles whether a path could be read, and writeFile() refuses a noted path while
 * its file exists. When a write fails, writeFile() may give up the reserve file and try once more.
 */
#include "platform/Archive.h"
#include "platform/Folders.h"
#include "platform/Log.h"
#include <QDataStream>
#include <QDateTime>
#include <QFile>
#include <QFileInfo>
#include <QHash>
#include <QRandomGenerator>
#include <QSaveFile>
#include <QSet>
#include <mutex>

// An archive is a mark, then one value. A value is a tag and its content; maps are written in the order of their keys,
// so equal values give equal bytes.
namespace {
constexpr char mark[] = "ZKA1";
// Writing and reading count depth alike, so what put() accepts is not too deep for take(). A value
// at depth 64 passes, one at 65 fails the whole archive.
constexpr int deepest = 64;
// These numbers stand in the files, from Null as 0 to Unsigned as 11. A new tag goes at the end,
// or old archives would be read wrongly.
enum Tag : quint8 { Null, False, True, Integer, Number, Text, Bytes, Date, List, Map, Object, Unsigned };

QHash<QByteArray, Archive::Maker> &makers()
{
    // Made at the first call, so classes may register from static initialisers in whatever order
    // those run.
    static QHash<QByteArray, Archive::Maker> known;
    return known;
}

// Files whose readers know nothing of what they hold. Never destroyed: threads may outlast `main`.
struct UnreadFiles
{
    static UnreadFiles &all()
    {
        static UnreadFiles *const one = new UnreadFiles;
        return *one;
    }
    void note(const QString &path, bool isUnread)
    {
        const std::lock_guard guard(lock);
        isUnread ? void(paths.insert(path)) : void(paths.remove(path));
    }
    bool contains(const QString &path)
    {
        const std::lock_guard guard(lock);
        return paths.contains(path);
    }
    std::mutex lock;
    QSet<QString> paths;
};

// On a full disk what the viewer does would be undone by the next start. So the room for it is held by a file.
namespace Reserve {
constexpr qint64 size = 2 << 20;
QString path() { return Folders::home() + QStringLiteral("/reserve"); }

// False also when there was no reserve, and then writeFile() doesn't try again.
bool release() { return QFile::remove(path()); }

void fill()
{
    QFile file(path());
    // A file that isn't there has size 0, so all 2097152 bytes are missing. A partly filled one is
    // only added to.
    const qint64 missing = size - file.size();
    if (missing <= 0 || !file.open(QIODevice::Append | QIODevice::Unbuffered))
        return;
    QList<quint32> noise(missing / 4);                  // which no file system makes smaller
    QRandomGenerator::global()->fillRange(noise.data(), noise.size());
    file.write(reinterpret_cast<const char *>(noise.constData()), noise.size() * 4);       // or as much as there is room for
}
}

bool replaceFile(const QString &path, const QByteArray &bytes, Archive::Readers readers)
{
    // The bytes go to a temporary file; leaving without commit() drops it and the old file stays.
    QSaveFile file(path);
    if (!file.open(QIODevice::WriteOnly))
        return false;
    // Set before the first byte is written, so that others can't read the content even for a
    // moment.
    if (readers == Archive::OwnerOnly && !file.setPermissions(QFile::ReadOwner | QFile::WriteOwner))
        return false;
    // `commit` doesn't notice when its own flush fails, and would rename an empty file over the good one.
    return file.write(bytes) == bytes.size() && file.flush() && file.commit();
}

bool put(QDataStream &out, const QVariant &value, int depth);

bool putMap(QDataStream &out, const QVariantMap &map, int depth)
{
    out << quint32(map.size());
    for (auto [key, value] : map.asKeyValueRange()) {
        out << key.toUtf8();
        if (!put(out, value, depth))
            return false;
    }
    return true;
}

bool put(QDataStream &out, const QVariant &value, int depth)
{
    if (depth > deepest)
        return false;
    // This type has no constant for the switch below, so it is compared first.
    if (value.metaType() == QMetaType::fromType<ArchivablePtr>()) {
        const auto object = value.value<ArchivablePtr>();
        if (!object) {
            out << quint8(Null);
            return true;
        }
        out << quint8(Object) << object->archiveName();
        return putMap(out, object->encoded(), depth + 1);
    }
    switch (value.typeId()) {
    case QMetaType::UnknownType:
    case QMetaType::Nullptr: out << quint8(Null); return true;
    case QMetaType::Bool: out << quint8(value.toBool() ? True : False); return true;
    case QMetaType::Short:
    case QMetaType::UShort:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::Long:
    case QMetaType::LongLong: out << quint8(Integer) << value.toLongLong(); return true;
    case QMetaType::ULong:
    case QMetaType::ULongLong: {
        const quint64 n = value.toULongLong();          // one number, one form, whatever type held it
        // Up to 9223372036854775807 the eight bytes are the same as those of the signed number, so
        // take() can read them as Integer.
        out << quint8(n > quint64(std::numeric_limits<qint64>::max()) ? Unsigned : Integer) << n;
        return true;
    }
    case QMetaType::Float:
    case QMetaType::Double: out << quint8(Number) << value.toDouble(); return true;
    case QMetaType::QString: out << quint8(Text) << value.toString().toUtf8(); return true;
    case QMetaType::QByteArray: out << quint8(Bytes) << value.toByteArray(); return true;
    case QMetaType::QDateTime:
        if (!value.toDateTime().isValid()) {
            out << quint8(Null);
            return true;
        }
        // Only the instant is kept. The date comes back in local time, whatever zone it had.
        out << quint8(Date) << value.toDateTime().toMSecsSinceEpoch();
        return true;
    // Both come back as a list of variants.
    case QMetaType::QStringList:
    case QMetaType::QVariantList: {
        const QVariantList list = value.toList();
        out << quint8(List) << quint32(list.size());
        for (const QVariant &item : list)
            if (!put(out, item, depth + 1))
                return false;
        return true;
    }
    case QMetaType::QVariantHash:
    // toMap() also sorts a hash by its keys, without which equal hashes could give different
    // bytes.
    case QMetaType::QVariantMap: out << quint8(Map); return putMap(out, value.toMap(), depth + 1);
    default: return false;
    }
}

// Counts are checked against what is left, so that a damaged length can't ask for memory.
bool takeCount(QDataStream &in, quint32 &count)
{
    in >> count;
    // Each item takes at least one byte, so a count above the bytes left can't be true: 1000 items
    // with 10 bytes left are refused.
    return in.status() == QDataStream::Ok && count <= in.device()->bytesAvailable();
}

bool takeBytes(QDataStream &in, QByteArray &bytes)
{
    // Reads by hand what the stream wrote for a QByteArray, a length and then the content, so that
    // the length is checked before room is made for it.
    quint32 size = 0;
    in >> size;
    if (size == 0xffffffff)                             // absent bytes, as an absent text has them
        return in.status() == QDataStream::Ok;
    if (in.status() != QDataStream::Ok || size > in.device()->bytesAvailable())
        return false;
    bytes.resize(size);
    return in.readRawData(bytes.data(), int(size)) == int(size);
}

bool take(QDataStream &in, QVariant &value, int depth);

bool takeMap(QDataStream &in, QVariantMap &map, int depth)
{
    quint32 count = 0;
    if (!takeCount(in, count))
        return false;
    for (quint32 i = 0; i < count; ++i) {
        QByteArray key;
        QVariant item;
        if (!takeBytes(in, key) || !take(in, item, depth))
            return false;
        // Should a key come twice, the later value stays.
        map.insert(QString::fromUtf8(key), item);
    }
    return true;
}

bool take(QDataStream &in, QVariant &value, int depth)
{
    quint8 tag = 0;
    in >> tag;
    if (in.status() != QDataStream::Ok || depth > deepest)
        return false;
    switch (tag) {
    case Null: value = QVariant(); return true;
    case False: value = false; return true;
    case True: value = true; return true;
    case Integer: { qint64 n = 0; in >> n; value = QVariant::fromValue(n); return in.status() == QDataStream::Ok; }
    case Unsigned: { quint64 n = 0; in >> n; value = n; return in.status() == QDataStream::Ok; }
    case Number: { double n = 0; in >> n; value = n; return in.status() == QDataStream::Ok; }
    case Text: { QByteArray text; const bool ok = takeBytes(in, text); value = QString::fromUtf8(text); return ok; }
    case Bytes: { QByteArray bytes; const bool ok = takeBytes(in, bytes); value = bytes; return ok; }
    case Date: { qint64 n = 0; in >> n; value = QDateTime::fromMSecsSinceEpoch(n); return in.status() == QDataStream::Ok; }
    case List: {
        quint32 count = 0;
        if (!takeCount(in, count))
            return false;
        QVariantList list;
        for (quint32 i = 0; i < count; ++i) {
            QVariant item;
            if (!take(in, item, depth + 1))
                return false;
            list << item;
        }
        value = list;
        return true;
    }
    case Map: {
        QVariantMap map;
        const bool ok = takeMap(in, map, depth + 1);
        value = map;
        return ok;
    }
    case Object: {
        QByteArray name;
        QVariantMap fields;
        if (!takeBytes(in, name) || !takeMap(in, fields, depth + 1))
            return false;
        const Archive::Maker make = makers().value(name);
        // A class that hasn't registered its name makes the whole archive unreadable, and read()
        // then calls the file Damaged.
        if (!make)
            return false;
        const ArchivablePtr object = make();
        object->decode(fields);
        value = QVariant::fromValue(object);
        return true;
    }
    default: return false;
    }
}
}

void Archive::registerClass(const QByteArray &name, Maker make) { makers().insert(name, make); }

std::optional<QByteArray> Archive::bytes(const QVariant &value)
{
    QByteArray written(mark);
    // Without Append the stream would open the array truncated and lose the mark.
    QDataStream out(&written, QIODevice::WriteOnly | QIODevice::Append);
    // Must be the version that value() sets, or the two may disagree on the form of the content.
    out.setVersion(QDataStream::Qt_6_0);
    if (!put(out, value, 0))
        return std::nullopt;
    return written;
}

std::optional<QVariant> Archive::value(const QByteArray &bytes)
{
    if (!bytes.startsWith(mark))
        return std::nullopt;
    QDataStream in(bytes);
    in.setVersion(QDataStream::Qt_6_0);
    in.skipRawData(int(qstrlen(mark)));
    QVariant value;
    // Bytes left over after the one value count as damage.
    if (!take(in, value, 0) || !in.atEnd())
        return std::nullopt;
    return value;
}

Archive::File Archive::readFile(const QString &path)
{
    QFile file(path);
    File read;
    if (file.exists()) {
        const QByteArray bytes = file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
        // The size is compared as well, so that a read that ends early isn't taken for the whole
        // file.
        const bool isWhole = file.error() == QFile::NoError && bytes.size() == file.size();
        read = isWhole ? File{Found::Value, bytes} : File{Found::Unreadable, {}};
    }
    // A good read, or finding no file, also clears an earlier note, and writing is allowed again.
    UnreadFiles::all().note(path, read.found == Found::Unreadable);
    return read;
}

Archive::File Archive::read(const QString &path)
{
    const File file = readFile(path);
    if (file.found != Found::Value)
        return file;
    const auto read = value(file.value.toByteArray());
    // The bytes of a damaged file were read, so its path isn't noted and a write may replace it.
    // Whoever wants to keep it calls setAside() first.
    return read ? File{Found::Value, *read} : File{Found::Damaged, {}};
}

bool Archive::write(const QString &path, const QVariant &value)
{
    const auto written = bytes(value);
    return written && writeFile(path, *written);
}

bool Archive::writeFile(const QString &path, const QByteArray &bytes, Readers readers)
{
    // Paths are compared as text, so reader and writer must spell them alike. If the file has gone
    // meanwhile, there is nothing to protect and the note is dropped.
    if (UnreadFiles::all().contains(path)) {
        if (QFile::exists(path))
            return false;
        UnreadFiles::all().note(path, false);
    }
    const bool isCopy = path.startsWith(Folders::home() + QStringLiteral("/Library/Caches/"));
    // The second try follows a failure of any kind, but only if there was a reserve to remove. A
    // copy under Caches gets one try.
    const bool isWritten = replaceFile(path, bytes, readers) || (!isCopy && Reserve::release() && replaceFile(path, bytes, readers));
    // Runs after failures too; with the reserve at its full size it does nothing.
    Reserve::fill();
    return isWritten;
}

QString Archive::setAside(const QString &path)
{
    QString aside = path + QStringLiteral(".damaged");
    // The names tried are .damaged, .damaged2, .damaged3 and so on, so earlier ones are kept.
    for (int i = 2; QFileInfo::exists(aside); ++i)
        aside = path + QStringLiteral(".damaged%1").arg(i);
    return QFile::rename(path, aside) ? aside : QString();
}

QVariant Archive::readOrSetAside(const QString &path, Found *found)
{
    const File file = read(path);
    if (found)
        *found = file.found;
    if (file.found == Found::Damaged) {
        const QString aside = setAside(path);
        Log::console(aside.isEmpty() ? QStringLiteral("%1 is damaged and can't be moved away").arg(path)
                                     : QStringLiteral("%1 is damaged; kept as %2, starting afresh").arg(path, aside));
    }
    // Empty unless a value was read. An archived null looks the same, and only `found` tells them
    // apart.
    return file.value;
}
