import QtQuick
import Zoderi.Looks

// Grows out of the vote button, sways upwards, fades and is gone.
Icon {
    id: root
    property size room                                  // the column above the button
    readonly property real startX: room.width / 2 + 1
    readonly property real startY: room.height - 49
    readonly property real rise: Math.random() * 40 - room.height / 2
    readonly property real swing: (Math.random() < 0.5 ? 1 : -1) * room.width / 2
    readonly property int duration: 2000 + 1000 * Math.floor(Math.random() * 3)
    x: way.x - width / 2; y: way.y - height / 2
    width: 25; height: 25
    scale: 0

    PathInterpolator {
        id: way
        path: Path {
            startX: root.startX; startY: root.startY
            PathQuad { relativeX: 0; relativeY: root.rise; relativeControlX: root.swing * Math.random(); relativeControlY: root.rise / 2 }
            PathQuad { relativeX: 0; relativeY: root.rise; relativeControlX: -root.swing * Math.random(); relativeControlY: root.rise / 2 }
            PathQuad { relativeX: 0; relativeY: 0; relativeControlX: root.swing * Math.random(); relativeControlY: root.rise / 2 }
        }
    }
    ParallelAnimation {
        running: true
        onFinished: root.destroy()
        NumberAnimation { target: root; property: "scale"; to: 1; duration: 300 }
        NumberAnimation { target: root; property: "rotation"; to: -11 * Math.random(); duration: 300 }
        NumberAnimation { target: root; property: "opacity"; to: 0; duration: root.duration; easing.type: Easing.InOutQuad }
        NumberAnimation { target: way; property: "progress"; from: 0; to: 1; duration: root.duration }
    }
}
