import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

Item {
    id: root
    required property var video
    signal clicked()
    width: 95; height: 184
    WebImage {
        y: 6; width: 95; height: 135
        radius: 3
        url: root.video.image
        TagBadge { anchors.bottom: parent.bottom; maximumWidth: 95; text: root.video.updateDesc }
        ButtonMask { objectName: "starVideo " + root.video.name; onClicked: root.clicked() }
    }
    SearchLine { y: 148; width: 95; text: root.video.name; color: App.Colors.ink; font.pixelSize: 13 }
}
