import QtQuick
import Zoderi.PlayerWidgets as App

// A touch on the knob takes hold of it where it is; elsewhere the knob comes to the finger.
Item {
    id: root
    required property App.YDSlider view
    implicitHeight: 32

    Rectangle {
        id: track
        anchors { left: parent.left; right: parent.right; leftMargin: 8; rightMargin: 8; verticalCenter: parent.verticalCenter }
        height: 3
        radius: 1.5
        color: "#59ffffff"
        Rectangle { width: parent.width * root.view.middleValue; height: 3; radius: 1.5; color: "#80ffffff" }
        Rectangle { width: parent.width * root.view.value; height: 3; radius: 1.5; color: App.Colors.accent }
    }
    Rectangle {
        id: knob
        width: touch.pressed ? 18 : 14; height: width; radius: width / 2
        x: track.x + track.width * root.view.value - width / 2
        anchors.verticalCenter: parent.verticalCenter
        color: "white"
    }
    MouseArea {
        id: touch
        property real held: 0                           // from the knob's middle to the finger
        function moveTo(x: real) {
            root.view.onSliderValueChanged(Math.max(0, Math.min(1, (x - track.x) / track.width)))
        }
        anchors.fill: parent
        preventStealing: true
        onPressed: (mouse) => {
            const offset = mouse.x - track.x - track.width * root.view.value
            held = Math.abs(offset) < 16 ? offset : 0
            if (held === 0 && offset !== 0)
                moveTo(mouse.x)
        }
        onPositionChanged: (mouse) => moveTo(mouse.x - held)
        onReleased: root.view.onSliderTouchUp()
        onCanceled: root.view.onSliderTouchCancelled()
    }
}
