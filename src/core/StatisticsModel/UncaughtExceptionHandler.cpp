/*
 * Reports a fatal signal or an uncaught exception once, then lets the process end. install() keeps
 * the collector and the common fields, starts a waiting thread on its first call and sets the
 * signal handlers. The failing thread fills fatalEnd, writes to the event `failed` and waits for
 * `reported`; the waiting thread then posts the report and writes to `reported`. fatalEnd needs no
 * lock, because it is filled before the first event and read after it.
 */
#include "StatisticsModel/UncaughtExceptionHandler.h"
#include "StatisticsModel/FailureReport.h"
#include "StatisticsModel/ReportText.h"
#include "platform/LastPost.h"
#include "platform/SignalStack.h"
#include <array>
#include <csignal>
#include <cstring>
#include <execinfo.h>
#include <mutex>
#include <poll.h>
#include <sys/eventfd.h>
#include <thread>
#include <unistd.h>

namespace {
constexpr int fatalSignals[] = {SIGABRT, SIGILL, SIGSEGV, SIGFPE, SIGBUS, SIGPIPE};
// The wait is the longer one, so that a post that uses up its time can still be followed by the
// event `reported`.
constexpr int sending = 5000, waiting = 5500;           // milliseconds at most

// Guards `collector` and `common`, which install() may replace while a report is being made. The
// failing thread doesn't take it.
std::mutex handlerLock;
QUrl collector;
QVariantMap common;
std::terminate_handler usualTerminate = nullptr;

// The failing thread only writes down what happened and wakes the thread that waits for it: in a signal handler little
// else is allowed, and any lock may be taken.
struct FatalEnd
{
    int signal = 0;                                     // 0: an exception
    std::array<char, 1024> reason{};
    std::array<void *, 128> calls{};
    int callCount = 0;
    int ownCalls = 0;                                   // the innermost, which are this file's and the system's
} fatalEnd;
// Whoever finds 0 here owns fatalEnd; later failures leave it alone and just wait.
std::atomic<int> failures = 0;
int failed = -1, reported = -1;                         // events

QStringList track(void *const *calls, int count)
{
    QStringList lines;
    // The count can be negative when the trace is shorter than the calls to skip: 3 calls less 4
    // give -1, which becomes 0.
    char **const symbols = ::backtrace_symbols(calls, std::clamp(count, 0, 5));
    for (int i = 0; symbols && i < std::min(count, 5); ++i)
        lines << QString::fromUtf8(symbols[i]).section(u'/', -1);   // where the program lies is nobody's business
    // The texts lie in the same block as the array, so one call frees them all.
    free(symbols);
    return lines;
}

void report()
{
    const QString reason = fatalEnd.signal ? QStringLiteral("Signal %1 was raised.").arg(fatalEnd.signal)
                                          : QString::fromUtf8(fatalEnd.reason.data());
    const QStringList lines = track(fatalEnd.calls.data() + fatalEnd.ownCalls, fatalEnd.callCount - fatalEnd.ownCalls);
    const std::lock_guard guard(handlerLock);
    const QVariantMap fields = FailureReport::fields(
        common, {{QStringLiteral("error_code"), QStringLiteral("03.")},
                 {QStringLiteral("error_detail"), QStringLiteral("reason:%1____track:%2").arg(reason, lines.join(u';'))}});
    // Without a network the post is skipped, but waitForFailure still writes to `reported`, so the
    // failing thread needn't wait its full time.
    if (fields.value(QStringLiteral("network")) == QLatin1String("NONetwork"))
        return;
    HttpRequest request = HttpManager().request(
        "POST", collector, {{QStringLiteral("data"), QString::fromUtf8(reportJson(fields, true))}}, HttpManager::Form);
    request.limit = sending / 1000.0;
    sendLastPost(request);
}

void waitForFailure()
{
    const auto tell = [](int event) { return eventfd_write(event, 1) == 0; };
    eventfd_t count;
    // A read can be interrupted, and going on then would report a failure that never happened.
    while (eventfd_read(failed, &count) != 0) { }
    report();
    tell(reported);
}

// Called where the process fails. One failure is reported; who fails meanwhile waits for the end, too.
void waitForReport()
{
    pollfd event{reported, POLLIN, 0};
    // poll ends after the time limit even if no report was made. It also leaves the event set, so
    // several failing threads can be released by the one write.
    poll(&event, 1, waiting);
    // With the default actions back, the raise or abort that follows ends the process instead of
    // coming back here.
    for (const int signal : fatalSignals)
        std::signal(signal, SIG_DFL);
}

void onSignal(int signal, siginfo_t *info, void *)
{
    if (signal == SIGPIPE && info->si_pid == getpid())
        return;                                         // a peer has closed its end: whoever wrote hears of it
    if (failures.fetch_add(1) == 0) {
        fatalEnd.signal = signal;
        fatalEnd.callCount = ::backtrace(fatalEnd.calls.data(), int(fatalEnd.calls.size()));
        fatalEnd.ownCalls = 2;
        eventfd_write(failed, 1);
    }
    waitForReport();
    raise(signal);                                      // arrives when this handler returns
}

void onTerminate()
{
    if (failures.fetch_add(1) == 0) {
        const char *reason = "terminated without an exception";
        try {
            if (const std::exception_ptr thrown = std::current_exception())
                std::rethrow_exception(thrown);
        } catch (const std::exception &exception) {
            reason = exception.what();
            // Copied inside the catch, while the exception that owns the text is sure to exist.
            // The last byte stays zero and ends a text that was cut.
            strncpy(fatalEnd.reason.data(), reason, fatalEnd.reason.size() - 1);
        } catch (...) {
            reason = "an exception of an unknown kind";
        }
        if (!fatalEnd.reason[0])
            strncpy(fatalEnd.reason.data(), reason, fatalEnd.reason.size() - 1);
        fatalEnd.callCount = ::backtrace(fatalEnd.calls.data(), int(fatalEnd.calls.size()));
        fatalEnd.ownCalls = 4;
        eventfd_write(failed, 1);
    }
    waitForReport();
    // The usual handler should not return; abort ends the process if it does.
    usualTerminate();
    abort();
}

void startReporting()
{
    failed = eventfd(0, EFD_CLOEXEC);
    reported = eventfd(0, EFD_CLOEXEC);
    void *call;
    ::backtrace(&call, 1);                              // loads what it needs, which a handler may not
    sigset_t all, before;
    sigfillset(&all);
    // A new thread inherits the mask of its creator, so the signals are blocked before it starts
    // and the old mask is put back afterwards.
    pthread_sigmask(SIG_SETMASK, &all, &before);        // the thread must not wait for itself
    std::thread(waitForFailure).detach();
    pthread_sigmask(SIG_SETMASK, &before, nullptr);
    provideSignalStack();
    usualTerminate = std::set_terminate(onTerminate);
}
}

void UncaughtExceptionHandler::install(const QUrl &url, const QVariantMap &commonFields)
{
    {
        const std::lock_guard guard(handlerLock);
        collector = url;
        common = commonFields;
    }
    static std::once_flag once;
    std::call_once(once, startReporting);
    // The handlers come after startReporting, because onSignal needs the events and the thread.
    struct sigaction action{};
    action.sa_sigaction = onSignal;
    // SA_ONSTACK lets the handler run when the ordinary stack has overflowed.
    action.sa_flags = SA_SIGINFO | SA_ONSTACK;
    sigfillset(&action.sa_mask);
    for (const int signal : fatalSignals)
        sigaction(signal, &action, nullptr);
}

QStringList UncaughtExceptionHandler::backtrace()
{
    // Five calls and this function itself, which is skipped below.
    std::array<void *, 6> calls;
    const int count = ::backtrace(calls.data(), int(calls.size()));
    return track(calls.data() + 1, count - 1);
}
