import QtQuick
import Zoderi.Looks
import Zoderi.PlayerWidgets as App

Item {
    id: root
    required property App.FastView view
    visible: view.isShown
    component Time: Text {
        color: "white"
        style: Text.Outline; styleColor: "#4d000000"
        font { pixelSize: 35; weight: Font.Light }
    }
    Row {
        anchors.centerIn: parent
        Time { text: root.view.currenttimelable }
        Time { text: root.view.totaltimelable; opacity: 0.75 }
    }
}
