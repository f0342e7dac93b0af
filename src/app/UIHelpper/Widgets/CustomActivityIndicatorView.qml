import QtQuick
import Zoderi.Looks

// A picture that turns once in every period.
Icon {
    id: root
    property bool running: false
    property real period: 1                     // seconds
    property bool hidesWhenStopped: true
    implicitWidth: 20
    implicitHeight: 20
    name: "IndicatorIcon"
    opacity: running || !hidesWhenStopped ? 1 : 0
    RotationAnimator on rotation {
        running: root.running && root.visible
        from: 0; to: 360
        duration: root.period * 1000
        loops: Animation.Infinite
    }
}
