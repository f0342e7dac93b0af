import QtQuick
import Zoderi.Looks

// A tile of a rank.
WebImage {
    id: root
    required property var tile
    signal clicked()
    url: tile.backgroundImage
    radius: 2
    Icon { x: parent.width - 28; width: 22; height: 28; name: root.tile.rangeImage }
    Rectangle {
        anchors.bottom: parent.bottom
        width: parent.width; height: 28
        radius: 2
        color: "#80000000"
        SearchLine { x: 6; anchors.verticalCenter: parent.verticalCenter; width: parent.width - 28; text: root.tile.titleLabel; color: "white"; font.pixelSize: 13 }
        Icon { x: parent.width - 19; anchors.verticalCenter: parent.verticalCenter; width: 14; height: 14; name: root.tile.hotTypeImage }
    }
    ButtonMask { objectName: "rank " + text; text: root.tile.titleLabel; radius: 2; onClicked: root.clicked() }
}
