#pragma once
#include <QTest>

// Waits, with the patience that a busy machine needs. The condition is not asked again once it has held.
#define SOON(condition) QVERIFY2(QTest::qWaitFor([&] { return bool(condition); }, 30000), #condition)
#define SOON_EQUAL(actual, expected) QTRY_COMPARE_WITH_TIMEOUT(actual, expected, 30000)
