import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TextRollLinkCell view

    Rectangle {
        id: panal
        anchors { left: parent.left; right: parent.right; margins: 8 }
        y: 8; height: 40
        radius: 3
        color: "white"
        clip: true
        RollLink { y: link.y - height; width: parent.width; height: parent.height; view: root.view.leavingLink }
        RollLink { id: link; width: parent.width; height: parent.height; view: root.view.link }
        ButtonMask { text: root.view.link.name; onClicked: root.view.click() }
    }
    NumberAnimation { id: roll; target: link; property: "y"; from: panal.height; to: 0; duration: 500; easing.type: Easing.InOutQuad }
    Connections {
        target: root.view
        function onRollUp() { roll.restart() }
        function onRest() { roll.complete() }
    }
}
