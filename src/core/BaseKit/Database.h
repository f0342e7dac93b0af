#pragma once
#include <QHash>
#include <QStringList>
#include <QVariantList>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

// One SQLite file, opened by its first use. The values of a statement go to its "?" in order; its text never holds
// any. Any thread may call; calls take turns.
class Database
{
public:
    // A line of a result. Names are looked up without regard to case; of two columns with one name the later counts.
    class Row
    {
    public:
        QVariant operator[](const QString &column) const { return m_values.value(m_columns->value(column.toLower(), -1)); }
        QVariant operator[](int column) const { return m_values.value(column); }    // invalid: null, or no such column
    private:
        friend class Database;
        std::shared_ptr<const QHash<QString, int>> m_columns;
        QVariantList m_values;
    };

    // `first` runs each time the file is opened. What fails there is tried again with the next call.
    explicit Database(const QString &path, const QStringList &first = {});
    ~Database();

    bool open();                                        // true when it is open already
    bool isOpen() const;
    void close();

    bool execute(const QString &statement, const QVariantList &values = {});
    qint64 insert(const QString &statement, const QVariantList &values);        // the new row's key; 0 when it failed
    std::optional<QList<Row>> rows(const QString &statement, const QVariantList &values = {});  // none when it failed
    bool transaction(const std::function<bool()> &steps);       // all of them or, when they answer false or throw, none
    QString error() const;                              // why the last call failed

    // A damaged file is renamed to this and replaced by a new one.
    QString damagedPath() const { return m_path + QStringLiteral(".damaged"); }
    std::function<void()> onDamage;                     // set before the first use

private:
    Q_DISABLE_COPY(Database)
    using Statement = std::unique_ptr<struct sqlite3_stmt, int (*)(struct sqlite3_stmt *)>;
    Statement prepared(const QString &statement, const QVariantList &values);
    bool done(int result);
    void setAside();

    const QString m_path;
    const QStringList m_first;
    mutable std::recursive_mutex m_lock;
    struct sqlite3 *m_connection = nullptr;
    QString m_error;
    bool m_isDamaged = false;
    int m_depth = 0;                                    // of transactions
};
