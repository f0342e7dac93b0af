#pragma once
#include <QTest>

// Waits, with the patience that a busy machine needs. The condition is not asked again once it has held.
#define SOON(condition) QVERIFY2(QTest::qWaitFor([&] { return bool(condition); }, 30000), #condition)
// QTRY_COMPARE would go on for three times as long.
#define SOON_EQUAL(actual, expected) \
    do { \
        (void)QTest::qWaitFor([&] { return (actual) == (expected); }, 30000); \
        QCOMPARE(actual, expected); \
    } while (false)
