import QtQuick
import Zoderi.Looks
import Zoderi.LoginView as App

Item {
    id: root
    required property App.TextInputField field
    required property App.CaptchaButton button
    width: 280
    height: 44
    FormRow { objectName: "captchaRow"; width: root.width - 130; field: root.field }
    CaptchaButton { x: root.width - 120; view: root.button }
}
