#include "DevicePanel/DevicePanel.h"
#include "FaceWindow.h"
#include "UIHelpper/Pages/ModalStack.h"
#include "UIHelpper/Pages/PhoneNavigationViewController.h"
#include "platform/Surroundings.h"

class Player : public BaseViewController
{
    int supportedInterfaceOrientations() const override { return 1 << 3 | 1 << 4; }
};

class DevicePanelTest : public QObject
{
    Q_OBJECT
private slots:
    void setsWhatSurroundsThePhone()
    {
        Surroundings &phone = Surroundings::phone();
        DevicePanel panel;
        FaceWindow window(&panel, {300, 520});

        panel.networkChosen(int(panel.networks().indexOf("3G")));
        QCOMPARE(phone.network(), Surroundings::Cellular);
        QCOMPARE(phone.radioTechnology(), "CTRadioAccessTechnologyWCDMA");
        panel.carrierChosen(2);
        QCOMPARE(phone.carrier()->networkCode, "01");

        QVERIFY(window.tap("homeButton"));
        QCOMPARE(phone.state(), Surroundings::Background);
        QVERIFY(window.tap("returnButton"));
        QCOMPARE(phone.state(), Surroundings::Active);
        phone.setVolume(0.25);
        QCOMPARE(panel.volume.value(), 0.25);

        QSignalSpy pushes(&phone, &Surroundings::pushReceived), links(&phone, &Surroundings::linkOpened);
        panel.pushEntered("[1]");
        QVERIFY(!panel.message.value().isEmpty());
        panel.pushEntered(R"({"type": 3})");
        QCOMPARE(pushes.value(0).value(0).toMap(), (QVariantMap{{"type", 3}}));
        QVERIFY(panel.message.value().isEmpty());
        panel.linkEntered("zoderi://player?videoId=1");
        QCOMPARE(links.size(), 1);
    }

    void turnsThePagesThatAllowIt()
    {
        DevicePanel panel;
        auto *page = new BaseViewController;
        ModalStack pages(page);
        panel.turn(-1);
        QCOMPARE(pages.interfaceOrientation.value(), Surroundings::Portrait);
        panel.turn(1);
        page->presentViewController(new Player, false);
        panel.turn(-1);
        QCOMPARE(pages.interfaceOrientation.value(), Surroundings::LandscapeLeft);
        panel.turn(1);                                  // upright is not for players
        QCOMPARE(pages.interfaceOrientation.value(), Surroundings::LandscapeLeft);
        page->dismissViewController(false);
        QCOMPARE(pages.interfaceOrientation.value(), Surroundings::Portrait);
    }
};

QTEST_MAIN(DevicePanelTest)
#include "t_devicepanel.moc"
