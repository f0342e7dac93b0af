#pragma once
#include <QByteArray>
#include <QVariant>
#include <memory>
#include <optional>

// An object that can be written to bytes and made again from them, field by field.
class Archivable
{
public:
    virtual ~Archivable() = default;
    virtual QByteArray archiveName() const = 0;
    virtual QVariantMap encoded() const = 0;
    virtual void decode(const QVariantMap &fields) = 0;
    virtual bool isEqual(const Archivable &other) const { return this == &other; }     // what lists find it by
};
using ArchivablePtr = std::shared_ptr<Archivable>;
Q_DECLARE_METATYPE(ArchivablePtr)

// Keyed archives: null, booleans, numbers, texts, bytes, dates, lists, maps and Archivables, nested as they like.
// Equal values give equal bytes. Outside data is bounded in depth and size and never believed.
namespace Archive {
using Maker = ArchivablePtr (*)();
void registerClass(const QByteArray &name, Maker make); // before main, by the class's own declaration

std::optional<QByteArray> bytes(const QVariant &value); // none when something in it can't be archived
std::optional<QVariant> value(const QByteArray &bytes); // none when unknown or damaged

// A file that is there but can't be read may be intact: nothing is written over it until it has been read.
enum class Found { Nothing, Unreadable, Damaged, Value };
struct File { Found found = Found::Nothing; QVariant value; };
File read(const QString &path);
File readFile(const QString &path);                     // its bytes, whatever they are
// Whole, beside the old one, flushed, renamed over it. On a full disk some 2 MB are held for this, but not for caches. False
// leaves the old file.
bool write(const QString &path, const QVariant &value);
enum Readers { Everyone, OwnerOnly };
bool writeFile(const QString &path, const QByteArray &bytes, Readers readers = Everyone);  // the same for any bytes
QString setAside(const QString &path);                  // moves a damaged file out of the way; its new path
QVariant readOrSetAside(const QString &path, Found *found = nullptr);   // a damaged one with a line on stderr
}
