import QtQuick
import Zoderi.UIHelpper as App

// A wave that slides to the left. It is drawn once, a period wider than what shows.
Rectangle {
    id: root
    property bool isMoving: true
    readonly property real waveLength: width / 0.645
    color: App.Colors.accent
    clip: true

    Canvas {
        id: wave
        width: Math.ceil(root.width + root.waveLength); height: root.height
        onPaint: {
            const pen = getContext("2d")
            pen.reset()
            pen.moveTo(0, height)
            for (let x = 0; x <= width; ++x)
                pen.lineTo(x, 0.6 * height + 8 * Math.sin(2 * Math.PI * x / root.waveLength))
            pen.lineTo(width, height)
            pen.fillStyle = "#f47927"
            pen.fill()
        }
        property real phase                     // in periods
        x: -phase * root.waveLength
        NumberAnimation on phase {
            from: 0; to: 1
            duration: 1974
            loops: Animation.Infinite
            paused: running && !(root.isMoving && root.visible)
        }
    }
}
