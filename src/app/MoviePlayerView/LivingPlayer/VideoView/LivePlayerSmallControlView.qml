import QtQuick
import Zoderi.Looks
import Zoderi.LivingPlayer as App

LivePortraitLayer {
    id: root
    required property App.LivePlayerSmallControlView view
    controls: view
    LiveBadges {
        parent: root                                    // over the bars
        z: 1
        visible: !root.hasPanel
        y: root.view.isControlHide ? 15 : 30
        viewers: root.view.totalOnLineLabel
        countdown: root.view.countdownLabel
    }
}
