pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.LoginView as App

Item {
    id: root
    required property App.LoginEntryView view
    implicitWidth: 320
    implicitHeight: 236

    component Way: IconButton {
        required property int tag
        width: 70; height: 80
        under: true
        iconSize: 46
        font.pixelSize: 12
        color: "#555555"
        onClicked: root.view.click(tag)
    }

    LoginCard {
        id: main
        visible: root.view.card === App.LoginEntryView.MainCard
        height: 212
        isBusy: root.view.isBusy
        onCloseClicked: root.view.click(4)
        Text {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 24
            text: "选择登录方式"
            color: App.Colors.ink
            font { pixelSize: 17; weight: Font.Medium }
        }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 68
            Way { objectName: "accountButton"; tag: 0; name: "login-account-icon"; text: "账号" }
            Way { objectName: "qqButton"; tag: 1; name: "share-qq-icon"; text: "QQ"; visible: root.view.hasSocialButtons }
            Way { objectName: "wechatButton"; tag: 2; name: "wechat-icon"; text: "微信"; visible: root.view.hasSocialButtons }
            Way { objectName: "weiboButton"; tag: 3; name: "weibo-icon"; text: "微博"; visible: root.view.hasSocialButtons }
        }
        TextButton {
            objectName: "registerButton"
            y: 168; width: 300
            text: "手机号注册"
            onClicked: root.view.click(5)
        }
    }
    LoginCard {
        id: saved
        property real grown: root.view.card === App.LoginEntryView.KeyChainCard ? 0 : 1
        visible: !main.visible
        x: 25 - 15 * grown; y: 20 - 6 * grown
        width: 270 + 30 * grown; height: 200 + 12 * grown
        Behavior on grown { NumberAnimation { duration: 250; easing.type: Easing.InOutQuad } }
        isBusy: root.view.isBusy
        onCloseClicked: root.view.click(4)
        Item {
            anchors.fill: parent
            opacity: 1 - saved.grown
            Icon { anchors.horizontalCenter: parent.horizontalCenter; y: 22; width: 60; height: 60; name: "login-account-icon" }
            TextButton {
                objectName: "keyChainLoginButton"
                x: 20; y: 98; width: parent.width - 40; height: 42
                filled: true
                leftPadding: 8; rightPadding: 8
                elide: Text.ElideMiddle         // what it does follows the nickname
                text: root.view.keyChainLoginButton
                onClicked: root.view.keyChainLogin()
            }
            TextButton {
                objectName: "keyChainReturnButton"
                y: parent.height - 44; width: parent.width
                leftPadding: 20; rightPadding: 20
                color: App.Colors.grey
                font.pixelSize: 14
                text: root.view.keyChainReturnButton
                onClicked: root.view.keyChainReturn()
            }
        }
    }
}
