import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks

// A file of its own: as a component within the launch screen it would have Qt compile that anew at every start.
T.Button {
    id: button
    height: 30
    background: Rectangle { color: button.pressed ? "#cc000000" : "#99000000" }
    contentItem: Text {
        text: button.text
        color: "white"
        font.pixelSize: 15
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
}
