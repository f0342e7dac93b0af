#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "platform/Surroundings.h"
#include <QtTest>

static QStringList told;

class Page : public BaseViewController
{
    Q_OBJECT
public:
    explicit Page(const QString &name) { setObjectName(name); }
    ~Page() override { told << objectName() + " gone"; }
    void viewDidLoad() override { told << objectName() + " loaded"; }
    void viewWillAppear(bool animated) override
    {
        told << objectName() + (animated ? " will appear, moving" : " will appear");
        if (onAppearing)
            std::exchange(onAppearing, {})();
    }
    void viewDidAppear(bool) override { told << objectName() + " did appear"; }
    void viewWillDisappear(bool animated) override
    {
        told << objectName() + (animated ? " will disappear, moving" : " will disappear");
    }
    void viewDidDisappear(bool) override { told << objectName() + " did disappear"; }
    int supportedInterfaceOrientations() const override { return orientations; }
    std::function<void()> onAppearing;
    int orientations = 1 << Surroundings::Portrait;
};

#define TOLD(...) QCOMPARE(std::exchange(told, {}), (QStringList{__VA_ARGS__}))

class PagesTest : public QObject
{
    Q_OBJECT
private slots:
    void init() { told.clear(); }

    void tellsWhoComesAndGoesWhilePushing()
    {
        auto *pages = new PhoneNavigationViewController(new Page("a"));
        TOLD();                                         // nobody sees them yet
        ModalStack root(pages);
        TOLD("a loaded", "a will appear", "a did appear");

        auto *b = new Page("b");
        pages->pushViewController(b);
        TOLD("a will disappear, moving", "b loaded", "b will appear, moving");
        QCOMPARE(b->navigationController(), pages);
        QTRY_COMPARE(b->appearance(), BaseViewController::Appeared);
        TOLD("a did disappear", "b did appear");

        pages->popViewController();
        TOLD("b will disappear, moving", "a will appear, moving");
        QCOMPARE(pages->viewControllers().size(), 1);
        QTRY_COMPARE(told.size(), 3);
        TOLD("b did disappear", "a did appear", "b gone");
        pages->popViewController();                     // the first page stays
        TOLD();
    }

    void aHurriedChangeEndsTheOneBefore()
    {
        auto *pages = new PhoneNavigationViewController(new Page("a"));
        ModalStack root(pages);
        pages->pushViewController(new Page("b"));
        told.clear();
        pages->pushViewController(new Page("c"));
        TOLD("a did disappear", "b did appear", "b will disappear, moving", "c loaded", "c will appear, moving");
        pages->popToRootViewController(false);
        QTRY_COMPARE(told.size(), 8);
        TOLD("b did disappear", "c did appear", "c will disappear", "a will appear", "c did disappear", "a did appear",
             "b gone", "c gone");
    }

    void aPageMayLeaveWhileItAppears()
    {
        auto *pages = new PhoneNavigationViewController(new Page("a"));
        ModalStack root(pages);
        auto *b = new Page("b");
        b->onAppearing = [=] { pages->popViewController(false); };
        pages->pushViewController(b, false);
        QTRY_COMPARE(pages->viewControllers().size(), 1);
        QTRY_COMPARE(told.last(), "b gone");
        QCOMPARE(told.count("a did appear"), 2);
    }

    void presentedPagesCoverAndReturn()
    {
        auto *below = new Page("below"), *child = new Page("child");
        below->addChildViewController(child);
        ModalStack root(below);
        told.clear();
        bool isDone = false;
        auto *over = new Page("over");
        child->presentViewController(over, true, [&] { isDone = true; });
        TOLD("below will disappear, moving", "child will disappear, moving", "over loaded", "over will appear, moving");
        QTRY_VERIFY(isDone);
        TOLD("over did appear", "below did disappear", "child did disappear");
        QCOMPARE(child->presentedViewController(), over);
        QCOMPARE(over->presentingViewController(), below);

        QTest::ignoreMessage(QtWarningMsg, "Page can't present Page now");
        below->presentViewController(new Page("second"));
        QTRY_COMPARE(told.size(), 1);
        TOLD("second gone");

        over->dismissViewController();
        TOLD("over will disappear, moving", "below will appear, moving", "child will appear, moving");
        QTRY_COMPARE(told.size(), 4);
        TOLD("below did appear", "child did appear", "over did disappear", "over gone");
    }

    void aPageThatStandsUprightTurnsTheWindowBack()
    {
        auto *pages = new PhoneNavigationViewController(new Page("list"));
        ModalStack root(pages);
        auto *player = new Page("player");
        player->orientations |= 1 << Surroundings::LandscapeRight;
        pages->pushViewController(player, false);
        Surroundings::phone().setOrientation(Surroundings::LandscapeRight);
        QCOMPARE(root.interfaceOrientation, int(Surroundings::LandscapeRight));
        pages->popViewController(false);
        QCOMPARE(root.interfaceOrientation, int(Surroundings::Portrait));
        Surroundings::phone().setOrientation(Surroundings::Portrait);
    }

    void aPageInTheSameContextLeavesTheOneBelowInView()
    {
        auto *below = new Page("below");
        ModalStack root(below);
        told.clear();
        auto *over = new Page("over");
        over->modalPresentationStyle = BaseViewController::OverCurrentContext;
        below->presentViewController(over, false);
        TOLD("over loaded", "over will appear", "over did appear");
        QVERIFY(below->isOnDisplay);
        below->dismissViewController(false);
        TOLD("over will disappear", "over did disappear");
    }
};

QTEST_GUILESS_MAIN(PagesTest)
#include "t_pages.moc"
