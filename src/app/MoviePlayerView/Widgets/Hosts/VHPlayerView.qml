import QtQuick
import Zoderi.PlayerWidgets as App

// Clips: the picture's panels slide out.
Rectangle {
    id: root
    required property App.VHPlayerView view
    color: "black"
    clip: true
    App.Face {
        anchors.fill: parent
        of: root.view.videoView
        visible: !(ads.item?.isCovering ?? false)       // its loading picture would turn behind the ad
        onVisibleChanged: if (visible && ads.item?.activeFocus) nextItemInFocusChain().forceActiveFocus()     // for the Tab key
    }
    App.Face { id: ads; anchors.fill: parent; of: root.view.adView }
}
