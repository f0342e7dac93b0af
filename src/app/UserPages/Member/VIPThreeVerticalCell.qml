pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.VIPThreeVerticalCell view
    implicitHeight: width * 162 / 375

    Row {
        x: 15; y: 8
        spacing: 8
        Repeater {
            model: root.view.films
            T.AbstractButton {
                id: item
                required property var modelData
                required property int index
                objectName: "film" + modelData.name.trim()
                width: (root.width - 46) / 3; height: root.height - 12
                opacity: pressed ? 0.7 : 1
                onClicked: root.view.onButtonClick(index)
                WebImage { anchors.fill: parent; radius: 3; url: item.modelData.image }
                Rectangle {
                    anchors.bottom: parent.bottom
                    width: parent.width; height: 24
                    radius: 3
                    color: "#99000000"
                    visible: item.modelData.name !== ""
                    Text {
                        anchors.fill: parent
                        text: item.modelData.name
                        color: "white"
                        font.pixelSize: 12
                        elide: Text.ElideRight
                        verticalAlignment: Text.AlignVCenter
                    }
                }
            }
        }
    }
}
