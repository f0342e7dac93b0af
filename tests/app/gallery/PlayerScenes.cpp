/*
 * Draws the player's control layers in many states and saves them as PNG files in a folder. The
 * local function show builds a new player for each picture, fills it with common sample values,
 * lets the scene's own function change the layer, and grabs the window. The ad player goes another
 * way: it plays from a sample service, and its picture waits for real playback. The wanted name
 * limits the run, as a prefix for the scenes of show and as an exact name for the ads.
 */
#include "FaceWindow.h"
#include "MoviePlayerView/VODPlayer/VideoView/VODPlayerView.h"
#include "unused/app/PlayerADView.h"
#include "ServiceApi/Videos.h"
#include "TestService.h"
#include "UIHelpper/Views/Looks.h"
#include "platform/Bundle.h"
#include <QQmlEngine>
#include <QQuickView>
#include <QtTest>

static std::shared_ptr<AuthFailedButtonData> button(int tag, const QString &title)
{
    auto data = std::make_shared<AuthFailedButtonData>();
    data->tag = tag;
    data->title = title;
    return data;
}

static std::shared_ptr<PhoneVideoSource> source(int definition, const QString &name)
{
    auto source = std::make_shared<PhoneVideoSource>();
    source->definition = definition;
    source->name = name;
    return source;
}

// The ad player that stands alone, playing the sample service's ads: upright, and turned over the whole screen.
static void standaloneAdScenes(const QString &folder)
{
    // Locals are destroyed in reverse order: the window goes before the view it shows, and the
    // view before the service it plays from.
    TestService service;
    Bundle::setService(service.url());
    PlayerADView view(portraitPlayerFrame());
    FaceWindow window(&view);
    VideoAuthentication video;
    video.adParams = "ads=two";
    view.applyNet(video);
    // The position has to pass 2 seconds, so the picture shows an ad that is running. moviePlayer
    // is tested first because it may still be null. After 30 seconds without playback qFatal ends
    // the whole gallery run.
    if (!QTest::qWaitFor([&] { return view.moviePlayer && view.moviePlayer->currentPlaybackTime() > 2; }, 30000))
        qFatal("the ads did not play");
    window.grabWindow().save(folder + "/standalone-ad.png");
    view.setOrientation(3, false);
    QTest::qWait(600);
    window.grabWindow().save(folder + "/standalone-ad-turned.png");
}

// The controls over a bright picture, in portrait and in full screen.
void playerScenes(const QString &folder, const QString &wanted)
{
    // small and large choose the layouts of a scene; with both, three screens give six pictures.
    // Because wanted is a prefix here, "player-l" draws the loading, login and locked scenes.
    const auto show = [&](const QString &name, const std::function<void(BaseControlView &)> &set, bool small, bool large) {
        if (!wanted.isEmpty() && !name.startsWith(wanted))
            return;
        const QList<QSize> screens{{320, 568}, {375, 667}, {414, 736}};
        for (const QSize &screen : screens)
            for (const bool isLarge : {false, true}) {
                if (!(isLarge ? large : small))
                    continue;
                // A new player for each picture keeps one scene's changes out of the next. It is
                // declared before the window, whose controls property points into it, and so
                // outlives that window.
                VODPlayerView film;
                film.setFullScreen(isLarge);
                // Fetched after setFullScreen, because the casts further down count on a
                // SmallControlView in portrait and a LargeControlView in full screen.
                BaseControlView &layer = *film.get_controlView();
                // These sample values come before the call of set, so a scene can overrule them:
                // player-trial hides the controls that are shown here.
                layer.setVideoTitle("北国风光 第 12 集 千里冰封万里雪飘望长城内外惟余莽莽大河上下");
                film.largeControlPlayView->setDefineButton({source(1, "标清"), source(2, "高清"), source(3, "超清"), source(4, "蓝光")}, 2);
                layer.setPlayTime(1503, 2100, 2700);
                layer.setControlViewHide(false, BaseControlView::AtOnce);
                layer.setIsDLNAEntryOpen(true);
                set(layer);

                QQuickView window;
                prepareLooks(*window.engine());
                window.setResizeMode(QQuickView::SizeRootObjectToView);
                // The root object is created with these properties, so they must be given before
                // setSource.
                window.setInitialProperties({{"controls", QVariant::fromValue(&layer)}});
                // Portrait gives the player a strip of 16:9, rounded up: 375 wide makes 210.9, so
                // 211 high. Full screen turns the phone instead, 375 by 667 into 667 by 375.
                window.resize(isLarge ? screen.transposed() : QSize(screen.width(), int(std::ceil(screen.width() * 0.5625))));
                window.setSource(QUrl("qrc:/gallery/Player.qml"));
                window.show();
                QTest::qWait(600);
                // The number is the portrait width in both layouts, as in player-bars-320.png and
                // player-bars-large-320.png.
                window.grabWindow().save(QStringLiteral("%1/%2-%3%4.png").arg(folder, name, isLarge ? "large-" : "").arg(screen.width()));
            }
    };
    // The cast is unchecked, so a scene that uses it must pass false for large.
    const auto smallOf = [](BaseControlView &layer) -> SmallControlView & { return static_cast<SmallControlView &>(layer); };

    if (wanted.isEmpty() || wanted == "standalone-ad")
        standaloneAdScenes(folder);
    show("player-bars", [](BaseControlView &) {}, true, true);
    show("player-loading", [](BaseControlView &layer) {
        layer.ControlLayerShowMode(BaseControlView::FirstLoad);
        layer.startLoadingAnimation();
        layer.netSpeedLabel = "312k/s";
    }, true, true);
    show("player-stalled", [](BaseControlView &layer) {
        layer.ControlLayerShowMode(BaseControlView::LoadingAgain);
        layer.startLoadingAnimation();
        layer.netSpeedLabel = "12k/s";
    }, true, false);
    show("player-preview", [](BaseControlView &layer) { layer.progressTime(1503, 6100); }, true, true);
    show("player-tip", [](BaseControlView &layer) { layer.showBottomTips(0, "即将播放：北国风光 第 13 集", true, 0); }, true, true);
    show("player-trial", [](BaseControlView &layer) {
        layer.isInFreeTry = true;
        layer.freeTryTips->setTipsContent(button(10001, ""));
        layer.setControlViewHide(true, BaseControlView::AtOnce);
    }, true, true);
    show("player-end", [](BaseControlView &layer) {
        layer.setReplayViewHidden(false);
        layer.setControlViewHide(true, BaseControlView::AtOnce);
    }, true, true);
    show("player-break", [](BaseControlView &layer) { layer.showMidStartTime(5); }, true, true);
    show("player-casting", [](BaseControlView &layer) {
        const auto device = std::make_shared<Upnp::Device>();
        device->name = "客厅的电视机";
        // Made on the first picture of this scene and kept until the program ends; the later
        // pictures share it.
        static const auto renderer = std::make_shared<PPMediaDevice>(device);
        layer.currentDevice = renderer;
        layer.showDLNAControlView(DLNAManager::Playing);
    }, true, true);
    show("player-error", [&](BaseControlView &layer) { smallOf(layer).showError(907, "报告！服务器闹情绪啦，点我重试～", {}); }, true, false);
    show("player-region", [&](BaseControlView &layer) { smallOf(layer).showError(100023, "抱歉！该视频暂不支持本国家／地区播放", {}); }, true, false);
    show("player-refused", [&](BaseControlView &layer) {
        smallOf(layer).showAuthentication(10022, "本片为*会员*影片，开通后即可观看", "会员可用*观影券*免费观看，单片 5 元，有效期 48 小时",
                                          {button(10001, "开通会员"), button(10002, "单片购买")}, button(10010, "登录&已是会员？"), 1);
    }, true, false);
    show("player-login", [&](BaseControlView &layer) {
        smallOf(layer).showAuthentication(10007, "登录后才能观看", {}, {button(10010, "登录")}, nullptr, 1);
    }, true, false);
    show("player-message", [&](BaseControlView &layer) { smallOf(layer).showAuthentication(1, "该视频已下线", {}, {}, nullptr, 1); }, true, false);
    show("player-definitions", [](BaseControlView &layer) { layer.clickControlButton(BaseControlView::Definition); }, false, true);
    // The counterpart of smallOf: this cast needs small to be false.
    show("player-locked", [](BaseControlView &layer) { static_cast<LargeControlView &>(layer).lockButton(); }, false, true);
}
