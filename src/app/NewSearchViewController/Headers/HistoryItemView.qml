import QtQuick
import Zoderi.Looks

Item {
    id: root
    property alias text: label.text
    signal clicked()
    height: 40
    opacity: tap.pressed ? 0.55 : 1
    SearchLine { id: label; anchors.verticalCenter: parent.verticalCenter; width: parent.width - 8; color: "#333333"; font.pixelSize: 14 }
    TapArea { id: tap; objectName: "history " + root.text; onClicked: root.clicked() }
}
