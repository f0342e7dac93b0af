import QtQuick
import Zoderi.Looks

Rectangle {
    required property var names
    color: "#7d8085"
    Flow {
        anchors { fill: parent; margins: 8 }
        spacing: 6
        Repeater {
            model: names
            Column {
                required property string modelData
                width: 62
                Icon { anchors.horizontalCenter: parent.horizontalCenter; width: 32; height: 32; name: modelData }
                Text { width: 62; text: modelData; font.pixelSize: 8; elide: Text.ElideMiddle; horizontalAlignment: Text.AlignHCenter }
            }
        }
    }
}
