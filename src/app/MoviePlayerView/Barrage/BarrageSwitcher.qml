import QtQuick
import Zoderi.Looks
import Zoderi.BarrageViews as App

Item {
    id: root
    required property App.BarrageSwitcher view
    property real turned: view.isOn ? 1 : 0
    Behavior on turned { enabled: root.view.isAnimated; NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
    implicitWidth: 45
    implicitHeight: 22

    Rectangle {
        y: 1; width: 45; height: 20
        radius: 10
        color: "#33000000"
        border.color: "white"
        Rectangle { anchors.fill: parent; radius: 10; color: App.Colors.accent; opacity: root.turned }
    }
    Rectangle {
        x: 23 * root.turned; width: 22; height: 22
        radius: 11
        Text { anchors.centerIn: parent; text: "弹"; color: root.view.isOn ? App.Colors.accent : "black"; font.pixelSize: 12 }
    }
    TapArea { objectName: "barrageSwitchBtn"; anchors.margins: -8; onClicked: root.view.click() }
}
