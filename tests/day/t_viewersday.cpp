/*
 * Plays a viewer's whole day against the test service: first launch, sign-in, films, purchase,
 * download, live pages, settings, restart and sign-out. Each step acts on the screen by position
 * and then waits for a request in the service's log, a colour in some rectangle, or sound. Qt Test
 * runs the private slots as declared, and the order matters, because the application and its
 * stored data pass from one to the next. The restart looks for the favourite, the download and the
 * switch that earlier slots left behind, and the ticket must be read before the sign-out.
 */
#include "Viewer.h"

// A day on which all goes well.
class ViewersDay : public Viewer
{
    Q_OBJECT

private slots:
    void init() { beginStage(); }
    void cleanup() { endStage(); }
    void cleanupTestCase() { endDay(); }

    void firstLaunchShowsTheHomePage()
    {
        QVERIFY(makeFilms());
        lengthenLaunchAd();
        QVERIFY(launch());
        QVERIFY(comes(asked("/json/app/boot") && asked("/v1/channel/getDetail")));
        QVERIFY(comes(isOn(Home) && showsHue({10, 450, 170, 150}, 240)));
        // Linux lists here the files mapped into the running process, its shared libraries among
        // them.
        const QByteArray loaded = contents(QString("/proc/%1/maps").arg(application.processId()));
        // This proves that the list was read. An empty one would pass the checks for absent
        // libraries below.
        QVERIFY(loaded.contains("libQt6Quick"));
        // These may be loaded when a page needs them, but not for the home page alone.
        for (const char *heavy : {"libmpv", "libavformat", "liblocalserver", "libQt6WebEngine", "libgupnp"})
            QVERIFY2(!loaded.contains(heavy), heavy);
    }
    void signIn() { QVERIFY(signsIn()); }
    void searchLeadsToAFilmWithItsAds()
    {
        QVERIFY(goTo(Search));
        // The query holds the two characters as percent-encoded UTF-8, three bytes each. The
        // closing & makes sure that the name ends there.
        QVERIFY(write({180, 22}, "山海", asked("/v1/search/getResult", "name=%E5%B1%B1%E6%B5%B7&")));
        QVERIFY(comes(showsHue({10, 56, 100, 140}, 205) && shows({125, 170, 90, 24}, orange, 0.6)));
        // Silence first, so that the sound heard after the tap belongs to the film page.
        QVERIFY(fallsSilent());
        QVERIFY(tap({170, 182}, asked("/v6/video/getSource", "videoId=101001")));
        // The hue tells what is playing: 100 during the ads, 205 once the film itself runs.
        QVERIFY(comes(showsHue(player, 100)));
        QVERIFY(isHeard());
        QVERIFY(comes(asked("/ping", "ad=1&event=complete")));
        QVERIFY(comes(asked("/ping", "ad=2&event=complete")));
        QVERIFY(comes(asked("/media/101/1/0000.ts") && showsHue(player, 205)));
        QVERIFY(isHeard());
    }
    void favourite()
    {
        QVERIFY(comes(showsFilmPage()));
        // Both the request and the star's colour must follow. The star stays set, and
        // restartFindsWhatWasStored() looks for it.
        QVERIFY(toggle(star.center(), asked("/v1/user/addFavorite", "101001") && shows(star, orange, 0.3)));
    }
    void comment()
    {
        QVERIFY(tap({281, 231}, shows({258, 246, 45, 3}, orange, 0.3)));
        QVERIFY(write({150, 645}, "hello", asked("/v1/comment/write", "hello")));
        QVERIFY(goTo(Mine));
        // Leaving the film page has to end its sound too.
        QVERIFY(fallsSilent());
    }
    void purchase()
    {
        QVERIFY(tap({335, 175}, shows({30, 228, 100, 30}, gold)));
        QVERIFY(tap({187, 243}, asked("/pay/ios/index.html")));
        QVERIFY(comes(shows({284, 280, 70, 6}, gold, 0.7) && shows({20, 388, 200, 10}, white)));
        QVERIFY(tap({320, 231}, asked("/v1/iap/order")));
        QVERIFY(comes(shows({10, 515, 100, 36}, white) && shows({10, 468, 40, 30}, pageGrey)));
        QVERIFY(tap({187, 533}, asked("/v1/iap/receiptProving")));
        QVERIFY(goTo(Mine));
        QVERIFY(comes(shows({138, 71, 20, 10}, gold, 0.3)));                // the member's badge
    }
    void downloadPlaysWithoutANetwork()
    {
        service.set({{"/media/*", QJsonObject{{"rate", 0}}}});
        QVERIFY(openLink("zoderi://player?videoId=101001"));
        QVERIFY(comes(showsFilmPage()));
        QVERIFY(tap({307, 325}, asked("/v1/VOD/DownloadList")));
        QVERIFY(comes(shows({12, 254, 80, 2}, orange, 0.4)));
        QVERIFY(tap({345, 276}, asked("/media/101/1/film.mp4")));
        const QByteArray film = sampleFilm();
        // Every file starts with an empty sample, so without this check the next one would pass
        // before anything was downloaded.
        QVERIFY(!film.isEmpty());
        QVERIFY(comes([&] { return contents(downloadedFilm()).startsWith(film); }));   // the service adds a mark
        QVERIFY(goTo(Offline));
        QVERIFY(comes(showsHue({10, 53, 90, 50}, 205)));
        QVERIFY(fallsSilent());

        // Every path now drops the connection, so what plays next can't come from the service.
        service.set({{"/*", QJsonObject{{"drop", true}}}});
        QVERIFY(chooseNetwork(5, "无网络状态"));
        // The film fills 667 by 375, the sides of the upright page exchanged.
        QVERIFY(tap({200, 78}, showsHue({0, 0, 667, 375}, 205, 0.7)));
        QVERIFY(isHeard());
        desktop.press("space");                         // without a click on the picture
        QVERIFY(fallsSilent());
        QVERIFY(goTo(Offline));
        // The service answers again before the network is chosen, so the pages that load after it
        // find their data.
        service.set({});
        QVERIFY(chooseNetwork(1, "WIFI状态"));
        QVERIFY(goTo(Home));
    }
    void televisionChannel()
    {
        QVERIFY(fallsSilent());
        QVERIFY(tap({305, 22}, showsHue({10, 280, 110, 55}, 0)));
        QVERIFY(tap({200, 305}, asked("/v1/live/getAncSourceById")));
        QVERIFY(comes(showsHue({0, 0, 667, 375}, 0, 0.7)));
        QVERIFY(isHeard());
    }
    void liveActivityWithBulletComments()
    {
        // It is the carousel's first page. A tap that comes late opens the second, and the first comes round again.
        const Sign isFirstPage = shows({331, 205, 3, 3}, orange, 0.5) && showsHue({0, 50, 375, 120}, 272, 0.8);
        const QString source = "/v1/live/getActivitySourceById";
        // Up to eight tries, ended as soon as activity 701 has been asked for. A tap that opened
        // another activity leads back to the home page and a new try.
        for (int attempt = 0; attempt < 8 && !asked(source, "actId=701")(); ++attempt) {
            // Earlier tries have left requests in the log, so only a growing count shows that this
            // tap opened something.
            const qsizetype before = service.log(source).size();
            QVERIFY(goTo(Home) && fallsSilent());
            // After a failed try the first page must go and come back. The tap then falls at the
            // start of its turn, not at its end, when the next page may slip under it.
            QVERIFY((attempt == 0 || comes(!isFirstPage)) && comes(isFirstPage));
            desktop.tap({187, 130});
            // The result is left unused on purpose: a tap without effect costs a third of the
            // patience, and the loop goes on.
            comes([&] { return service.log(source).size() > before; }, patience / 3);
        }
        // If all eight tries missed, the test fails here.
        QVERIFY(comes(asked(source, "actId=701") && !showsTabs()));
        QVERIFY(comes(showsHue(player, 272)));
        QVERIFY(isHeard());
        QVERIFY(comes(asked("/provider/v1/token") && shows({60, 480, 60, 130}, white, 0.3)));       // others' bubbles
        QVERIFY(write({150, 645}, "bravo", asked("/barrage/v2/client/liveWrite", "bravo")));
    }
    void anchorRoom()
    {
        QVERIFY(goTo(Home) && fallsSilent());
        const QRect card(10, 320, 170, 24);             // at the end of the channel
        // The channel is scrolled until its last card shows. Waiting for stillness keeps the look,
        // and the tap after it, from meeting a moving list.
        QVERIFY(repeat([&] {
            desktop.scrollDown({200, 500});
            awaitStillness({0, 230, 375, 380});
        }, showsHue(card, 170, 0.8), 1000));
        QVERIFY(tap(card.center(), !showsTabs()));
        QVERIFY(comes(asked("/live/801-0/1/index.m3u8") && showsHue(player, 170)));
        QVERIFY(isHeard());
        QVERIFY(comes(asked("/pages/room") && shows({300, 241, 8, 28}, orange)));       // the panel's button to share
    }
    void webPageAndShare()
    {
        QVERIFY(goTo(Mine) && fallsSilent());
        QVERIFY(openEntry(3, !showsTabs()));
        QVERIFY(comes(asked("/pages/activity") && showsHue({0, 46, 375, 100}, 28)));
        const Sign targets = shows({95, 495, 6, 16}, 0x3fae5a, 0.6);
        QVERIFY(tap({349, 22}, targets));
        const Sign sheet = shows({10, 515, 100, 36}, white) && showsHue({15, 422, 72, 72}, 205);
        QVERIFY(tap({113, 505}, sheet));                // the messenger shows the page's picture
        QVERIFY(tap({187, 533}, shows({60, 4, 30, 8}, barGrey)));
    }
    void feedbackSendsTheLog()
    {
        QVERIFY(openEntry(0, !showsTabs()));
        const Sign form = shows({30, 372, 100, 30}, orange);
        QVERIFY(comes(asked("/help/feedback.html") && form));
        // Both fields are filled and the form is sent again as a whole until it disappears, so a
        // lost tap or key only costs another round.
        QVERIFY(repeat([&] {
            for (const QPoint field : {QPoint(150, 123), QPoint(150, 220)}) {
                touch(field);
                desktop.type("fine");
            }
            touch({187, 387});
        }, !form, patience / 3));
        const QString reports = service.data() + "/reports/";
        QStringList packages;
        // The list is assigned within the condition, so the name used below comes from the same
        // look that found it not empty.
        QVERIFY(comes([&] { return !(packages = QDir(reports).entryList({"*.zip"})).isEmpty(); }));
        // The film's number can only be in the log because earlier slots opened that film; this
        // slot doesn't stand alone.
        QVERIFY(unpacked(reports + packages.first()).contains("101001"));
    }
    void settings()
    {
        QVERIFY(openSettings());
        QVERIFY(comes(shows(reminderSwitch, orange, 0.7)));
        // The switch goes from orange to white and must still be white after the restart.
        QVERIFY(toggle({337, 164}, shows(reminderSwitch, white, 0.7)));
    }
    void restartFindsWhatWasStored()
    {
        // The launch ad that the first start fetched. A busy machine may miss it, and starts once more.
        lengthenLaunchAd();
        const Sign launchAd = showsHue({0, 500, 375, 167}, 205, 0.7);
        bool isSeen = false;
        for (int attempt = 0; attempt < 4 && !isSeen; ++attempt) {
            QVERIFY(quit());
            QVERIFY(launch());
            // Either the ad or the home page ends the wait. The ad is looked at first and
            // remembered in isSeen; if only the home page was caught, the loop quits and launches
            // again, four times at most.
            QVERIFY(comes([&] { return (isSeen = launchAd()) || isOn(Home)(); }));
        }
        QVERIFY(isSeen && comes(asked("/ping", "ad=6&event=impression")));
        QVERIFY(comes(isOn(Home)));
        QVERIFY(goTo(Offline));
        QVERIFY(comes(showsHue({10, 53, 90, 50}, 205)));
        QVERIFY(goTo(Mine));
        // The avatar's hue stands for a signed-in viewer; signOut() waits for it to go.
        QVERIFY(comes(showsHue(avatar, 135)));
        QVERIFY(openLink("zoderi://player?videoId=101001"));
        QVERIFY(comes(showsFilmPage() && shows(star, orange, 0.3)));
        QVERIFY(openSettings());
        QVERIFY(comes(shows(reminderSwitch, white, 0.7) && shows({45, 630, 80, 28}, orange)));
    }
    void ticketIsKeptSecret()
    {
        // Read while the viewer is signed in. ticketStaysSecret() checks again after the sign-out
        // and reads no new one.
        readTicket();
        verifyTicketIsSecret();
    }
    void signOut()
    {
        QVERIFY(tap({187, 644}, !shows({45, 630, 80, 28}, orange)));        // an alert dims the page
        // The first tap only raises the alert; this one confirms it and sends the request.
        QVERIFY(tap({260, 367}, asked("/v1/user/logout")));
        QVERIFY(goTo(Mine));
        QVERIFY(comes(!showsHue(avatar, 135)));
        QVERIFY(quit());
    }
    void ticketStaysSecret() { verifyTicketIsSecret(); }
    // It comes last, after signOut() has quit the program, so the warnings of the whole day are
    // in.
    void noQmlWarnings() { verifyNoQmlWarnings(); }
};

QTEST_GUILESS_MAIN(ViewersDay)
#include "t_viewersday.moc"
