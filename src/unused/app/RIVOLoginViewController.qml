import QtQuick
import Zoderi.Looks
import Zoderi.Unused
import Zoderi.Unused as App

Item {
    id: root
    required property App.RIVOLoginViewController view
    RIVOForm {
        id: form
        anchors.fill: parent
        page: root.view
        buttonTitle: "登录"
        onSubmitted: root.view.doLogin()
        FormRow { width: form.rowWidth; radius: 3; field: root.view.usernameTextField }
        FormRow { width: form.rowWidth; radius: 3; field: root.view.passwordTextField }
    }
    TextButton { x: root.width - width - 5; y: form.end + 4; text: "忘记密码"; color: App.Colors.grey; font.pixelSize: 14; onClicked: root.view.toFindPwd() }
    TextButton { x: (root.width - 300) / 2; y: root.height - 50; width: 300; height: 40; outlined: true; text: "注册"; onClicked: root.view.toRegister() }
}
