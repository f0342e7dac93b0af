import QtQuick
import Zoderi.Looks
import Zoderi.LoginView as App

Item {
    id: root
    required property App.WQLoginView view
    readonly property color blue: "#2e86e1"
    readonly property bool isCaptchaFirst: view.isSMSLogin && view.isNeedCheckCode
    implicitWidth: 320
    implicitHeight: view.isNeedCheckCode ? 236 : 182

    Item {
        id: sides
        width: root.implicitWidth
        height: 236
        LoginCard {
            id: card
            height: root.implicitHeight - 24
            isBusy: root.view.isBusy
            onCloseClicked: root.view.click(4)
            FormRow {
                objectName: "usernameRow"
                x: 10; y: 10
                field: root.view.usernameTextField
                leftInset: root.view.isSMSLogin ? 54 : 10
                Text { x: 12; anchors.verticalCenter: parent.verticalCenter; visible: root.view.isSMSLogin; text: "+86"; color: App.Colors.grey; font.pixelSize: 15 }
            }
            FormRow {
                id: password
                objectName: "passwordRow"
                x: 10; y: root.isCaptchaFirst ? 118 : 64
                width: root.view.isSMSLogin ? 180 : 280
                visible: !root.view.isSMSLogin || root.view.isSendSMS
                field: root.view.passwordTextField
                rightInset: forget.visible ? forget.width : 0
            }
            TextButton {
                id: code
                objectName: "getSMSButton"
                readonly property bool isCounting: root.view.countdown.isCountDown
                property real pushed: root.view.isSendSMS ? 190 : 0
                x: 10 + pushed; y: password.y
                width: 280 - pushed
                visible: root.view.isSMSLogin
                enabled: root.view.isSMSButtonEnabled
                filled: enabled || !root.view.isSendSMS
                opacity: filled && !enabled ? 0.5 : 1
                color: filled ? root.blue : "#a0a0a0"
                font.pixelSize: root.view.isSendSMS ? 14 : 15
                text: isCounting ? (pushed < 190 ? "" : root.view.countdown.countDown + "s")
                    : root.view.isSendSMS ? "获取校验码" : "向该号码发送校验码"
                onClicked: root.view.getcheckCodeClick()
                Behavior on pushed { enabled: code.visible; NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
                Rectangle { anchors.fill: parent; z: -2; visible: !code.filled; radius: 4; border { width: 1; color: "#e5e5e5" } }
            }
            CaptchaRow {
                x: 10; y: root.isCaptchaFirst ? 64 : 118
                visible: root.view.isNeedCheckCode
                field: root.view.checkCodeTextField
                button: root.view.getcheckCodeButton
            }
            IconButton {
                objectName: "selectloginButton"
                y: card.height - 44; width: 150
                name: root.view.isSMSLogin ? "loginwindow-back-icon" : "user-sme-icon"
                text: root.view.isSMSLogin ? "返回" : "短信登录"
                iconSize: 18
                iconColor: App.Colors.grey
                color: "#555555"
                font.pixelSize: 15
                onClicked: root.view.selectloginButtonClick()
            }
            TextButton {
                objectName: "loginButton"
                x: 150; y: card.height - 44; width: 150
                text: "登录"
                color: root.view.isSMSLogin ? root.blue : App.Colors.accent
                enabled: root.view.isLoginButtonEnabled
                opacity: enabled ? 1 : 0.5
                onClicked: root.view.loginButtonClick()
            }
            Rectangle { x: 150; y: card.height - 44; width: 1; height: 44; color: App.Colors.line }
            TextButton {
                id: forget
                objectName: "forgetButton"
                x: 290 - width; y: 64
                visible: !root.view.isSMSLogin
                text: "忘记密码"
                color: App.Colors.grey
                font.pixelSize: 13
                onClicked: root.view.click(101)
            }
        }
    }
    // The picture of the old side stands still until the panel is edge on.
    ShaderEffectSource {
        id: picture
        anchors.fill: sides
        sourceItem: sides
        hideSource: true
        transform: Rotation { id: turn; origin { x: 160; y: root.height / 2 } axis { x: 0; y: 1; z: 0 } }
    }
    SequentialAnimation {
        id: flipping
        property int direction: 1
        NumberAnimation { target: turn; property: "angle"; from: 0; to: 90 * flipping.direction; duration: 300; easing.type: Easing.InQuad }
        PropertyAction { target: picture; property: "live"; value: true }
        NumberAnimation { target: turn; property: "angle"; from: -90 * flipping.direction; to: 0; duration: 300; easing.type: Easing.OutQuad }
    }
    Connections {
        target: root.view
        function onFlip(fromLeft: bool) {
            picture.live = false
            flipping.direction = fromLeft ? 1 : -1
            flipping.restart()
        }
    }
}
