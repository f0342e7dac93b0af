#include "BaseKit/Database.h"
#include "platform/Log.h"
#include <QFile>
#include <sqlite3.h>

Database::Database(const QString &path, const QStringList &first) : m_path(path), m_first(first) {}

Database::~Database() { close(); }

bool Database::open()
{
    std::lock_guard guard(m_lock);
    if (m_connection)
        return true;
    constexpr int how = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_FULLMUTEX;
    for (int attempt = 0; attempt < 2; ++attempt) {
        m_isDamaged = false;
        ++m_depth;                                      // damage is looked at below
        bool opened = done(sqlite3_open_v2(m_path.toUtf8(), &m_connection, how, nullptr));
        if (opened) {
            sqlite3_busy_timeout(m_connection, 5000);   // someone else may look into the file
            // A log beside the file: writing doesn't wait for the disk, and no process end leaves half a change.
            QStringList statements{QStringLiteral("PRAGMA journal_mode=WAL"), QStringLiteral("PRAGMA synchronous=NORMAL")};
            for (const QString &statement : statements += m_first)
                opened = opened && execute(statement);
        }
        --m_depth;
        if (opened)
            return true;
        const bool isDamaged = m_isDamaged;
        close();
        if (!isDamaged)
            break;
        setAside();
    }
    return false;
}

bool Database::isOpen() const
{
    std::lock_guard guard(m_lock);
    return m_connection;
}

void Database::close()
{
    std::lock_guard guard(m_lock);
    sqlite3_close(std::exchange(m_connection, nullptr));
}

QString Database::error() const
{
    std::lock_guard guard(m_lock);
    return m_error;
}

// Notes what went wrong, if anything did.
bool Database::done(int result)
{
    if (result == SQLITE_OK || result == SQLITE_DONE || result == SQLITE_ROW)
        return true;
    m_error = m_connection ? QString::fromUtf8(sqlite3_errmsg(m_connection)) : QString::fromUtf8(sqlite3_errstr(result));
    m_isDamaged = m_isDamaged || result == SQLITE_CORRUPT || result == SQLITE_NOTADB;
    LogWarn("Database|", QStringLiteral("%1: %2").arg(m_path, m_error));
    return false;
}

void Database::setAside()
{
    close();
    m_isDamaged = false;
    for (const char *part : {"", "-wal", "-shm"}) {
        QFile::remove(damagedPath() + QLatin1String(part));
        QFile::rename(m_path + QLatin1String(part), damagedPath() + QLatin1String(part));
    }
    LogError("Database|", QStringLiteral("%1 was damaged and is set aside").arg(m_path));
    if (onDamage)
        onDamage();
}

static int bind(sqlite3_stmt *statement, int place, const QVariant &value)
{
    if (value.isNull())
        return sqlite3_bind_null(statement, place);
    switch (value.typeId()) {
    case QMetaType::Bool:
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::ULongLong: return sqlite3_bind_int64(statement, place, value.toLongLong());
    case QMetaType::Float:
    case QMetaType::Double: return sqlite3_bind_double(statement, place, value.toDouble());
    case QMetaType::QByteArray: {
        const QByteArray bytes = value.toByteArray();
        return sqlite3_bind_blob64(statement, place, bytes.constData(), bytes.size(), SQLITE_TRANSIENT);
    }
    default: {
        const QByteArray text = value.toString().toUtf8();
        return sqlite3_bind_text64(statement, place, text.constData(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
    }
}

static QVariant read(sqlite3_stmt *statement, int column)
{
    switch (sqlite3_column_type(statement, column)) {
    case SQLITE_INTEGER: return qlonglong(sqlite3_column_int64(statement, column));
    case SQLITE_FLOAT: return sqlite3_column_double(statement, column);
    case SQLITE_TEXT: {
        const auto text = reinterpret_cast<const char *>(sqlite3_column_text(statement, column));
        return QString::fromUtf8(text, sqlite3_column_bytes(statement, column));
    }
    case SQLITE_BLOB: {
        const auto bytes = static_cast<const char *>(sqlite3_column_blob(statement, column));
        return QByteArray(bytes, sqlite3_column_bytes(statement, column));
    }
    default: return {};
    }
}

Database::Statement Database::prepared(const QString &text, const QVariantList &values)
{
    sqlite3_stmt *made = nullptr;
    const QByteArray bytes = text.toUtf8();
    bool ready = open() && done(sqlite3_prepare_v2(m_connection, bytes, int(bytes.size()), &made, nullptr));
    Statement statement(made, sqlite3_finalize);
    for (int i = 0; ready && i < values.size(); ++i)
        ready = done(bind(made, i + 1, values[i]));
    return ready ? std::move(statement) : Statement(nullptr, sqlite3_finalize);
}

std::optional<QList<Database::Row>> Database::rows(const QString &text, const QVariantList &values)
{
    std::lock_guard guard(m_lock);
    QList<Row> found;
    bool read = false;
    if (const Statement statement = prepared(text, values)) {
        auto columns = std::make_shared<QHash<QString, int>>();
        const int count = sqlite3_column_count(statement.get());
        for (int i = 0; i < count; ++i)
            columns->insert(QString::fromUtf8(sqlite3_column_name(statement.get(), i)).toLower(), i);
        int result;
        while ((result = sqlite3_step(statement.get())) == SQLITE_ROW) {
            Row row;
            row.m_columns = columns;
            for (int i = 0; i < count; ++i)
                row.m_values << ::read(statement.get(), i);
            found << row;
        }
        read = done(result);
    }
    if (m_isDamaged && !m_depth && m_connection)
        setAside();
    return read ? std::optional(found) : std::nullopt;
}

bool Database::execute(const QString &statement, const QVariantList &values) { return rows(statement, values).has_value(); }

qint64 Database::insert(const QString &statement, const QVariantList &values)
{
    std::lock_guard guard(m_lock);
    return execute(statement, values) ? sqlite3_last_insert_rowid(m_connection) : 0;
}

bool Database::transaction(const std::function<bool()> &steps)
{
    std::lock_guard guard(m_lock);
    if (m_depth)
        return steps();                                 // part of the one around it
    if (!execute(QStringLiteral("BEGIN IMMEDIATE")))
        return false;
    struct End
    {
        Database &database;
        bool isGood = false;
        ~End()
        {
            --database.m_depth;
            if (!isGood)
                database.execute(QStringLiteral("ROLLBACK"));
        }
    } end{*this};
    ++m_depth;
    return end.isGood = steps() && execute(QStringLiteral("COMMIT"));
}
