import QtQuick
import QtQuick.Templates as T
import Zoderi.UIHelpper as App

// A switch that only shows: whoever hears the tap decides how it stands.
T.AbstractButton {
    id: root
    property bool isOn
    width: 76; height: 45
    focusPolicy: Qt.TabFocus
    onDoubleClicked: {}                         // handled: two taps do it once
    Rectangle {
        anchors.centerIn: parent
        width: 46; height: 28; radius: 14
        color: root.isOn ? App.Colors.accent : App.Colors.line
        Behavior on color { ColorAnimation { duration: 200 } }
        Rectangle {
            x: root.isOn ? 20 : 2; y: 2
            width: 24; height: 24; radius: 12
            Behavior on x { NumberAnimation { duration: 200; easing.type: Easing.OutCubic } }
        }
    }
}
