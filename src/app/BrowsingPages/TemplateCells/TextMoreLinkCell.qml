import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TextMoreLinkCell view

    T.AbstractButton {
        id: button
        anchors.fill: parent
        opacity: pressed ? 0.55 : 1
        text: root.view.moreButton
        onClicked: root.view.onButtonClick(0)
        contentItem: Item {
            Row {
                anchors.centerIn: parent
                spacing: 3
                Text {
                    width: Math.min(implicitWidth, root.width - 26)
                    text: button.text
                    elide: Text.ElideRight
                    color: App.Colors.grey
                    font.pixelSize: 13
                }
                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 12; height: 12
                    visible: button.text !== ""
                    name: "seemore-icon"
                }
            }
        }
    }
}
