import QtQuick
import Zoderi.Looks
import Zoderi.Unused
import Zoderi.Unused as App

RIVOForm {
    id: root
    required property App.RIVORegisterViewController view
    page: view
    buttonTitle: "注册"
    onSubmitted: view.reg()
    FormRow { width: root.rowWidth; radius: 3; field: root.view.emailTextField }
    FormRow { width: root.rowWidth; radius: 3; field: root.view.passwordTextField }
    FormRow { width: root.rowWidth; radius: 3; field: root.view.nickNameTextField }
    CaptchaRow { width: root.rowWidth; field: root.view.captchaTextField; button: root.view.captchaButton }
}
