import QtQuick
import Zoderi.Looks

// The viewer's own vote on its way from the button to the star. It bursts there shortly before its path ends.
Icon {
    id: root
    property size room
    readonly property real swing: Math.random() < 0.5 ? 33 : -33
    x: way.x - width / 2; y: way.y - height / 2
    width: 25; height: 25

    PathInterpolator {
        id: way
        path: Path {
            startX: root.room.width - 33; startY: root.room.height - 49
            PathCubic {
                x: root.room.width - 33; y: 61
                control1X: root.room.width - 33 + root.swing; control1Y: root.room.height / 2
                control2X: root.room.width - 33 - root.swing; control2Y: root.room.height / 2
            }
        }
    }
    NumberAnimation { target: way; property: "progress"; from: 0; to: 0.8; duration: 400; running: true; onFinished: root.destroy() }
}
