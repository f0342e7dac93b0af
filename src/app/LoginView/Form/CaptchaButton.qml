import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.LoginView as App

T.AbstractButton {
    id: root
    required property App.CaptchaButton view
    objectName: "captchaButton"
    implicitWidth: 120
    implicitHeight: 44
    focusPolicy: Qt.TabFocus
    onClicked: if (!view.isLoading) view.load()

    Rectangle { anchors.fill: parent; radius: 4; color: App.Colors.page }
    Image {
        anchors { fill: parent; margins: 2 }
        source: root.view.picture
        cache: false
        fillMode: Image.PreserveAspectFit
        opacity: root.view.isLoading || root.pressed ? 0.3 : 1
    }
    Icon {
        anchors.centerIn: parent
        name: "captcha_retry"
        visible: root.view.isFailed && !root.view.isLoading
    }
    LoadingAnimateView {
        anchors.centerIn: parent
        width: 20; height: 20
        visible: root.view.isLoading && root.view.hasIndicator
        running: visible
        color: App.Colors.grey
    }
}
