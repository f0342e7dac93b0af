import QtQuick
import Zoderi.Looks
import Zoderi.LoginView as App

Item {
    id: root
    required property App.LoginErrorView view
    implicitWidth: 320
    implicitHeight: card.height + 24

    LoginCard {
        id: card
        height: message.y + message.height + 66
        isClosable: false
        Icon { x: 132; y: 22; width: 36; height: 36; name: "notice-fail"; color: App.Colors.accent }
        Text {
            id: message
            x: 20; y: 70
            width: 260
            text: root.view.errorLable
            color: App.Colors.ink
            font.pixelSize: 15
            wrapMode: Text.Wrap
            maximumLineCount: 5
            elide: Text.ElideRight
            horizontalAlignment: Text.AlignHCenter
        }
        TextButton { objectName: "backButton"; y: card.height - 44; width: 300; text: "返回"; onClicked: root.view.click(201) }
    }
}
