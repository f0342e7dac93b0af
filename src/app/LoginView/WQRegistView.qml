import QtQuick
import Zoderi.Looks
import Zoderi.LoginView as App

Item {
    id: root
    required property App.WQRegistView view
    implicitWidth: 320
    implicitHeight: view.isPasswordStep ? 163 : view.isNeedCheckCode ? 271 : 217

    component Tick: IconButton {
        property bool isTicked
        x: 4; height: 40
        name: isTicked ? "loginwindow-selected-icon" : "loginwindow-select-icon"
        iconSize: 18
        font.pixelSize: 12
        color: App.Colors.grey
    }

    LoginCard {
        id: card
        height: root.implicitHeight - 24
        isBusy: root.view.isBusy
        onCloseClicked: root.view.click(4)

        Item {
            anchors.fill: parent
            visible: !root.view.isPasswordStep
            FormRow {
                objectName: "phoneRow"
                x: 10; y: 10
                field: root.view.phoneTextField
                leftInset: 54
                Text { x: 12; anchors.verticalCenter: parent.verticalCenter; text: "+86"; color: App.Colors.grey; font.pixelSize: 15 }
            }
            CaptchaRow {
                x: 10; y: 64
                visible: root.view.isNeedCheckCode
                field: root.view.checkCodeTextField
                button: root.view.getcheckCodeButton
            }
            FormRow { id: code; objectName: "SMSRow"; x: 10; y: root.view.isNeedCheckCode ? 118 : 64; width: 150; field: root.view.SMSTextField }
            TextButton {
                id: ask
                objectName: "getSMSButton"
                x: 170; y: code.y; width: 120
                enabled: root.view.isSMSButtonEnabled
                filled: enabled
                opacity: 1
                color: enabled ? App.Colors.accent : "#a0a0a0"
                font.pixelSize: 14
                text: root.view.countdown.isCountDown ? "已发送 " + root.view.countdown.countDown + "s" : "获取校验码"
                onClicked: root.view.getSMSButtonClick()
                Rectangle { anchors.fill: parent; z: -2; visible: !ask.enabled; radius: 4; border { width: 1; color: "#e5e5e5" } }
            }
            Tick {
                objectName: "agreeButton"
                y: code.y + 44
                isTicked: root.view.agreeProtocol
                text: "我已阅读并同意用户服务协议"
                onClicked: root.view.pressAgreeButton()
            }
            TextButton {
                x: 298 - width; y: code.y + 44; height: 40
                text: "忘记密码"
                color: App.Colors.grey
                font.pixelSize: 12
                onClicked: root.view.click(101)
            }
            TextButton {
                objectName: "registButton"
                y: card.height - 44; width: 300
                text: "下一步"
                enabled: root.view.isRegistButtonEnabled
                opacity: enabled ? 1 : 0.5
                onClicked: root.view.registButtonClick()
            }
        }
        Item {
            anchors.fill: parent
            visible: root.view.isPasswordStep
            FormRow { objectName: "passwordRow"; x: 10; y: 10; field: root.view.passwordTextField; rightInset: 36 }
            IconButton {
                objectName: "clearPasswordButton"
                x: 246; y: 10
                visible: root.view.hasClearPasswordButton
                name: "close-icon"
                iconSize: 14
                iconColor: App.Colors.faint
                onClicked: root.view.clearPasswordClick()
            }
            Tick {
                objectName: "hiddenPasswordButton"
                y: 54
                isTicked: root.view.passwordTextField.secureTextEntry
                text: "隐藏密码"
                onClicked: root.view.hiddenPasswordClick()
            }
            TextButton {
                objectName: "setPasswordButton"
                y: card.height - 44; width: 300
                text: "设置密码并注册"
                enabled: root.view.isSetPasswordButtonEnabled
                opacity: enabled ? 1 : 0.5
                onClicked: root.view.setPasswordClick()
            }
        }
    }
}
