#include "FaceWindow.h"
#include "MainView/PlaceholderViewController.h"
#include "UIHelpper/Pages.h"

class PlaceholderTest : public QObject
{
    Q_OBJECT
private slots:
    void leadsOnAndBack()
    {
        auto *pages = new PhoneNavigationViewController(new PlaceholderViewController("首页"));
        ModalStack root(pages);
        FaceWindow window(&root);
        QVERIFY(!window.shown("backButton"));
        QVERIFY(window.tap("nextButton"));
        QCOMPARE(pages->viewControllers().size(), 2);
        QTRY_VERIFY(!pages->topViewController()->isMoving);
        QVERIFY(window.tap("backButton"));
        QCOMPARE(pages->viewControllers().size(), 1);
        QTRY_VERIFY(!window.shown("backButton"));
    }
};

QTEST_MAIN(PlaceholderTest)
#include "t_placeholder.moc"
