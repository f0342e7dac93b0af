import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.UserPages as App

Item {
    id: root
    required property App.MemberCenterCell view
    implicitHeight: 50

    T.AbstractButton {
        id: row
        objectName: root.view.cellImageView
        anchors.fill: parent
        visible: !root.view.isHidden
        onClicked: root.view.click()
        background: Rectangle { color: row.pressed ? App.Colors.line : "white" }
        Icon { x: 15; anchors.verticalCenter: parent.verticalCenter; width: 22; height: 22; name: root.view.cellImageView }
        Text {
            anchors { left: parent.left; leftMargin: 47; right: detail.left; rightMargin: 8; verticalCenter: parent.verticalCenter }
            text: root.view.titleLabel
            color: App.Colors.ink
            font.pixelSize: 15
            elide: Text.ElideRight
        }
        Text {
            id: detail
            anchors { right: arrow.left; rightMargin: 2; verticalCenter: parent.verticalCenter }
            text: root.view.detailLabel
            color: App.Colors.grey
            font.pixelSize: 13
        }
        Icon { id: arrow; x: parent.width - 26; anchors.verticalCenter: parent.verticalCenter; width: 14; height: 14; name: "titlemore-grey-icon" }
        MemberLine {
            x: root.view.titleLabel === "会员片库" ? 15 : 47
            y: parent.height - height
            width: parent.width - x
            visible: root.view.titleLabel === "会员片库" || root.view.titleLabel === "我的观影券"
        }
    }
    TextButton {
        objectName: "becomeMemberBtn"
        x: 15; y: 2
        width: parent.width - 30; height: 46
        visible: root.view.isHidden
        filled: true
        color: App.Colors.gold
        text: "开通会员"
        onClicked: root.view.click()
    }
}
