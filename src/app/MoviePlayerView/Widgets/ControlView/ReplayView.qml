import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks

// Plays the video again once it has ended.
T.Button {
    id: root
    objectName: "replayButton"
    implicitWidth: 100
    implicitHeight: 80
    opacity: pressed ? 0.7 : 1
    background: Rectangle { radius: 4; color: "#b3222222" }
    contentItem: Item {
        Column {
            anchors.centerIn: parent
            spacing: 6
            Icon { anchors.horizontalCenter: parent.horizontalCenter; width: 30; height: 30; name: "replay" }
            Text { text: "重播"; color: "white"; font.pixelSize: 15 }
        }
    }
}
