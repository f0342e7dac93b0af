import QtQuick

// A thin circle that fills clockwise from the top.
Canvas {
    property real progress: 0
    property color pieColor: "white"
    onProgressChanged: requestPaint()
    onPieColorChanged: requestPaint()
    onPaint: {
        const pen = getContext("2d"), r = Math.max(width / 2, 2), top = -Math.PI / 2
        pen.reset()
        pen.strokeStyle = pieColor
        pen.arc(r, r, r - 1, 0, 2 * Math.PI)
        pen.stroke()
        pen.beginPath()
        pen.moveTo(r, r)
        pen.arc(r, r, r - 2, top, top + progress * 2 * Math.PI)
        pen.fillStyle = "white"
        pen.fill()
    }
}
