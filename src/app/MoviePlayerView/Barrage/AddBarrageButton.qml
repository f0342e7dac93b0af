import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks

// Over the picture: brings the input of a bullet comment.
T.AbstractButton {
    id: root
    objectName: "addBarrageBtn"
    width: 150; height: 36
    background: Rectangle {
        radius: 3
        color: root.pressed ? "#b3000000" : "#80000000"
        Row {
            anchors.centerIn: parent
            spacing: 10
            Icon { width: 20; height: 20; anchors.verticalCenter: parent.verticalCenter; name: "comment-keyboard"; color: "white" }
            Text {
                anchors.verticalCenter: parent.verticalCenter
                text: "来一发弹幕"
                color: "white"
                style: Text.Raised; styleColor: "#33000000"
                font { pixelSize: 12; weight: Font.Light }
            }
        }
    }
}
