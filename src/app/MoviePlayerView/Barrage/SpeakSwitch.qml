import QtQuick
import Zoderi.Looks
import Zoderi.BarrageViews as App

Rectangle {
    id: root
    required property App.SpeakSwitch view
    implicitWidth: 56
    implicitHeight: 30
    radius: height / 2
    color: view.isOn ? "#f05452" : "#ced0d4"
    Behavior on color { enabled: root.view.isAnimated; ColorAnimation { duration: 250 } }

    Rectangle {
        x: root.view.isOn ? 13.5 : 2.5; y: 2.5; width: 40; height: 25
        radius: height / 2
        Behavior on x { enabled: root.view.isAnimated; NumberAnimation { duration: 250; easing.type: Easing.InOutQuad } }
        Icon { anchors.centerIn: parent; width: 18; height: 18; name: root.view.isOn ? "megaphone-on-button" : "megaphone-off-button" }
    }
    TapArea { objectName: "speakSwitch"; onClicked: root.view.click() }
}
