#include <QCoreApplication>

// What a test leaves to be deleted later goes with the application, so that only real leaks are reported.
static void deleteTheRest() { QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); }
static void prepare() { qAddPostRoutine(deleteTheRest); }
Q_COREAPP_STARTUP_FUNCTION(prepare)
