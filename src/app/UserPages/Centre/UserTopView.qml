import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.UserPages as App

T.AbstractButton {
    id: root
    required property App.UserTopView view
    readonly property real room: width - 132
    objectName: "wholeBtn"
    text: view.nickname
    implicitHeight: 96
    focusPolicy: Qt.TabFocus
    onClicked: view.wholeBtnClicked()
    background: Rectangle { color: root.pressed ? Qt.lighter(App.Colors.bar, 1.3) : App.Colors.bar }

    WebImage { x: 18; y: 12; width: 64; height: 64; radius: 32; url: root.view.avatar; placeholder: "HeadDefault" }
    Text {
        id: nickname
        x: 96; y: 18
        width: Math.min(implicitWidth, root.room - 28)
        text: root.text
        color: "white"
        font { pixelSize: 18; weight: Font.Medium }
        elide: Text.ElideRight
    }
    WebImage {
        anchors { left: nickname.right; leftMargin: 6; verticalCenter: nickname.verticalCenter }
        width: 20; height: 20
        visible: url !== ""
        url: root.view.vip
        fits: true
        background: "transparent"
    }
    Text {
        id: tips
        x: 96; y: 51
        width: Math.min(implicitWidth, root.room - (tipBtn.visible ? tipBtn.width : 0))
        text: root.view.tips
        color: "#b4b6ba"
        font.pixelSize: 12
        elide: Text.ElideRight
    }
    IconButton {
        id: tipBtn
        objectName: "tipBtn"
        x: tips.text === "" ? 96 : tips.x + tips.width + 4; y: 48
        height: 24
        visible: name !== ""
        name: root.view.tipBtn
        text: name === "UserRenewal" ? "续费" : "开通会员"
        iconSize: 14
        iconColor: color
        color: "#e8bd74"
        font.pixelSize: 12
        onClicked: root.view.tipBtnClicked()
        Rectangle { anchors.fill: parent; z: -2; radius: 12; color: "transparent"; border { width: 1; color: App.Colors.gold } }
    }
    Icon { x: root.width - 29; y: 37; width: 14; height: 14; name: "seemore-icon" }
}
