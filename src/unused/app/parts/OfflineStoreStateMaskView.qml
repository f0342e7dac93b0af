pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks

// Lies over the cover of a download that isn't finished, and says whether it waits (1), is paused (2) or runs (3).
Rectangle {
    id: root
    property int currentState: 0
    property bool isAnimating: true
    property real frame
    color: "#8c000000"

    Icon {
        id: maskImageView
        anchors.centerIn: parent
        width: 32; height: 32
        name: ["", "OfflineStoreStateMaskWait", "OfflineStoreStateMaskPause", "OfflineStoreStateMaskDownload"][root.currentState]
    }
    Repeater {
        model: root.currentState === 3 ? 15 : 0
        Icon {
            required property int index
            anchors.fill: maskImageView
            visible: index === Math.floor(root.frame) % 15
            name: "OfflineStoreStateMaskAnimation" + (index + 1)
        }
    }
    NumberAnimation on frame {
        running: root.currentState === 3 && root.isAnimating && root.visible
        from: 0; to: 15
        duration: 800
        loops: Animation.Infinite
    }
}
