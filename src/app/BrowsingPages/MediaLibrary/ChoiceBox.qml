import QtQuick
import Zoderi.UIHelpper as App

// The frame around the chosen one of a row of words. It slides to the next.
Rectangle {
    id: root
    property bool slides: true
    anchors.verticalCenter: parent.verticalCenter
    height: 24
    radius: 2
    color: "transparent"
    border { width: 1; color: App.Colors.accent }
    Behavior on x { enabled: root.slides; NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
    Behavior on width { enabled: root.slides; NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
}
