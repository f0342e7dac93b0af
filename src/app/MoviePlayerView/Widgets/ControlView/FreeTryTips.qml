import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

Item {
    id: root
    required property App.FreeTryTips view
    visible: !view.isHidden
    clip: true                                          // the text leaves to the right
    Rectangle {
        width: words.implicitWidth + 20
        height: root.height
        x: root.view.isShrunk ? root.width : button.x - width
        Behavior on x { enabled: root.view.isShrunk; NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
        color: "#e6181818"
        Text { id: words; anchors.centerIn: parent; text: root.view.descLabel; color: "white"; font.pixelSize: 13 }
    }
    TextButton {
        id: button
        objectName: "freeTryButton"
        anchors.right: parent.right
        width: implicitContentWidth + 20; height: root.height
        text: root.view.buttonTitle
        font.pixelSize: 13
        onClicked: root.view.click()
        background: Rectangle { color: button.pressed ? "#f2a87630" : "#f2c48a38" }
        color: "white"
    }
}
