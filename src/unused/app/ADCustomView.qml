import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

Item {
    id: root
    required property App.ADCustomView view
    property real stripHeight: 23

    component Words: Text {
        color: "white"
        font.pixelSize: 15
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    Rectangle {
        anchors.centerIn: parent
        width: parent.width; height: root.stripHeight
        radius: 4
        color: "#80000000"
        clip: true
        Words { x: 5; width: parent.width - 20; height: parent.height; text: root.view.textLabel; elide: Text.ElideRight }
        Words {
            id: arrow
            objectName: "adArrow"
            property real shift
            x: parent.width - 20 + shift; width: 20; height: parent.height
            visible: root.view.hasArrow
            text: "》"
            SequentialAnimation on shift {
                running: arrow.visible
                loops: Animation.Infinite
                NumberAnimation { from: 0; to: 3; duration: 500 }
                NumberAnimation { from: 3; to: 0; duration: 500 }
            }
        }
    }
    MouseArea { objectName: "adBadge"; anchors.fill: parent; onClicked: root.view.clickButton() }
}
