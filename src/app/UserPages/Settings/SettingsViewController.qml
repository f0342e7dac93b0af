pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.SettingsViewController view
    color: App.Colors.page

    VipButton { width: root.width; visible: root.view.hasVipButton; url: root.view.vipImage; onClicked: root.view.vipAction() }
    ListWheel { flickable: table }
    ListView {
        id: table
        anchors { fill: parent; topMargin: root.view.hasVipButton ? 55 : 0 }
        clip: true
        model: root.view.rows
        delegate: Item {
            id: cell
            required property var row
            readonly property int kind: row.kind ?? -1
            readonly property bool isNew: kind === App.SettingsViewController.Rate && root.view.hasNew
            width: root.width
            height: kind === App.SettingsViewController.Header ? 42 : kind === App.SettingsViewController.LogOut ? 82
                  : kind === App.SettingsViewController.Footer ? 20 : 45
            Text {
                x: 10; y: 17
                visible: cell.kind === App.SettingsViewController.Header
                text: cell.row.title ?? ""
                color: App.Colors.grey
                font.pixelSize: 12
            }
            TextButton {
                objectName: "logoutButton"
                x: (root.width - 300) / 2; y: 42; width: 300; height: 40
                visible: cell.kind === App.SettingsViewController.LogOut
                filled: true
                text: "退出登录"
                onClicked: root.view.logOut()
            }
            SettingsCell {
                id: entry
                width: root.width
                visible: cell.kind >= App.SettingsViewController.NonWifiAlter
                enabled: cell.row.isOn === undefined
                text: cell.row.title ?? ""
                hasArrow: enabled
                subTitle: cell.row.subTitle ?? ""
                subTitleColor: cell.isNew ? App.Colors.accent : "#666666"
                onClicked: root.view.didSelect(cell.kind)
                Rectangle {
                    x: entry.titleEnd + 8; y: 15
                    width: 34; height: 14; radius: 7
                    visible: cell.isNew
                    color: "red"
                    Text { anchors.centerIn: parent; text: "NEW"; color: "white"; font { pixelSize: 10; bold: true } }
                }
            }
            SettingsSwitch {
                x: root.width - width
                visible: cell.row.isOn !== undefined
                isOn: cell.row.isOn === true
                onClicked: root.view.didSelect(cell.kind)
            }
        }
    }
}
