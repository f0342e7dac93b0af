import QtQuick
import QtQuick.Controls.Basic
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A picture that is moved and zoomed under a square.
Rectangle {
    id: root
    property alias source: picture.source
    property real zoom: 1
    property point centre: Qt.point(0.5, 0.5)           // of the square, as fractions of the picture
    readonly property real side: Math.min(width, height - 120) - 24
    readonly property real factor: side * zoom / Math.max(1, Math.min(picture.implicitWidth, picture.implicitHeight))
    readonly property size share: Qt.size(side / Math.max(side, picture.width), side / Math.max(side, picture.height))
    signal cancelled()
    signal chosen(rect part)
    color: "black"
    clip: true

    function place(x: real, y: real, newZoom: real) {
        zoom = Math.max(1, Math.min(4, newZoom))
        centre = Qt.point(Math.max(share.width / 2, Math.min(1 - share.width / 2, x)),
                          Math.max(share.height / 2, Math.min(1 - share.height / 2, y)))
    }
    onSourceChanged: place(0.5, 0.5, 1)

    Image {
        id: picture
        x: frame.x + root.side / 2 - root.centre.x * width
        y: frame.y + root.side / 2 - root.centre.y * height
        width: implicitWidth * root.factor
        height: implicitHeight * root.factor
        cache: false
        mipmap: true
    }
    Rectangle { anchors { fill: frame; margins: -root.height } color: "transparent"; border { width: root.height; color: "#99000000" } }
    Rectangle {
        id: frame
        x: (root.width - width) / 2; y: (root.height - 100 - height) / 2
        width: root.side; height: root.side
        color: "transparent"
        border { width: 1; color: "white" }
    }
    PinchArea {
        anchors.fill: parent
        onPinchUpdated: (pinch) => root.place(root.centre.x, root.centre.y, root.zoom * pinch.scale / pinch.previousScale)
        MouseArea {
            property point last
            anchors.fill: parent
            onPressed: (mouse) => { last = Qt.point(mouse.x, mouse.y) }
            onPositionChanged: (mouse) => {
                root.place(root.centre.x - (mouse.x - last.x) / picture.width, root.centre.y - (mouse.y - last.y) / picture.height, root.zoom)
                last = Qt.point(mouse.x, mouse.y)
            }
            onWheel: (wheel) => root.place(root.centre.x, root.centre.y, root.zoom * Math.pow(1.001, wheel.angleDelta.y))
        }
    }
    Slider {
        x: 30; y: root.height - 100; width: root.width - 60
        from: 1; to: 4
        value: root.zoom
        palette.dark: App.Colors.accent
        onMoved: root.place(root.centre.x, root.centre.y, value)
    }
    TextButton { x: 10; y: root.height - 54; text: "取消"; color: "white"; onClicked: root.cancelled() }
    TextButton {
        objectName: "chooseButton"
        x: root.width - width - 15; y: root.height - 50; height: 36
        filled: true
        text: "选取"
        onClicked: root.chosen(Qt.rect(root.centre.x - root.share.width / 2, root.centre.y - root.share.height / 2, root.share.width, root.share.height))
    }
}
