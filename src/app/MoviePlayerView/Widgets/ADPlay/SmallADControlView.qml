import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

Item {
    id: root
    required property App.SmallADControlView view

    Rectangle {
        width: parent.width; height: 56
        gradient: Gradient { GradientStop { position: 0; color: "#a0000000" } GradientStop { position: 1; color: "transparent" } }
    }
    Rectangle {
        anchors.bottom: parent.bottom
        width: parent.width; height: 56
        gradient: Gradient { GradientStop { position: 0; color: "transparent" } GradientStop { position: 1; color: "#a0000000" } }
    }
    ADButtons {
        anchors.fill: parent
        controls: root.view
        rightOfDetails: 55.5
        onBack: root.view.clickControlButton()
    }
    IconButton {
        objectName: "adFullScreen"
        x: parent.width - 55.5; y: parent.height - 55.5; width: 54; height: 54
        name: "big-nor-nor"
        onClicked: root.view.clickLargeVeiw()
    }
}
