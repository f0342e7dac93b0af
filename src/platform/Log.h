#pragma once
#include <QDateTime>
#include <QString>
#include <functional>
#include <memory>
#include <vector>

// Log lines go, in order and off the caller's thread, to whatever loggers are attached. None are at first.
namespace Log {
enum Level { Error = 1, Warning = 2, Info = 4, Debug = 8, Verbose = 16 };

struct Message
{
    Level level = Info;
    int context = 0;
    QString tag;                                        // "FirstPlay|"
    QString text;
    QString file, function;                             // the file without folder and extension
    int line = 0;
    QDateTime time;                                     // now unless given
};
using Formatter = std::function<QString(const Message &)>;

// Written to by one thread at a time. Its settings are made before it is added.
class Logger
{
public:
    virtual ~Logger() = default;
    virtual void write(const QString &line) = 0;
    Formatter formatter;                                // the text alone unless given
    int levels = 31;
};

class ConsoleLogger : public Logger
{
public:
    void write(const QString &line) override;
};

class FileLogger : public Logger                        // rolling files in a folder of its own
{
public:
    explicit FileLogger(const QString &folder = {});    // Library/Caches/Logs unless given
    ~FileLogger() override;
    void write(const QString &line) override;
    void roll();                                        // archives the current file; the next one drops none yet
    QStringList files() const;                          // newest first, the current one included
    QStringList archivedFiles() const;                  // newest first; free to be deleted
    qint64 maximumFileSize = 1048576;                   // a file that a line would take beyond it is archived first
    int maximumFiles = 2;                               // the current one included; the oldest go
private:
    struct Private;
    const std::unique_ptr<Private> d;
};

void add(std::shared_ptr<Logger> logger);
void remove(const std::shared_ptr<Logger> &logger);
std::vector<std::shared_ptr<Logger>> loggers();         // those attached, in order
void flush();                                           // returns when all lines so far are written
bool wanted(Level level);                               // some logger takes it
void write(Message message);

void console(const QString &line);                      // the platform's console, at once, no loggers
}

#define LOG_LINE(level, tag, text) \
    (Log::wanted(level) ? Log::write({level, 0, QStringLiteral(tag), text, QStringLiteral(__FILE_NAME__), \
                                      QString::fromUtf8(__func__), __LINE__, {}}) : void())
#define LogError(tag, text) LOG_LINE(Log::Error, tag, text)
#define LogWarn(tag, text) LOG_LINE(Log::Warning, tag, text)
#define LogInfo(tag, text) LOG_LINE(Log::Info, tag, text)
#define LogDebug(tag, text) LOG_LINE(Log::Debug, tag, text)
#define LogVerbose(tag, text) LOG_LINE(Log::Verbose, tag, text)
