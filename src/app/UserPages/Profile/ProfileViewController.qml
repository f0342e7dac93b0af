import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.ProfileViewController view
    readonly property bool isPicking: view.picker !== App.ProfileViewController.NoPicker
    property bool showsDate
    color: App.Colors.page
    clip: true

    function numbered(first: int, count: int, unit: string): var { return Array.from({length: count}, (_, i) => (first + i) + unit) }

    Column {
        enabled: !root.isPicking                        // for keys. The mouse meets the shade
        VipButton { width: root.width; visible: root.view.hasVipButton; url: root.view.vipImage; onClicked: root.view.vipAction() }
        Item { width: 1; height: 42 }
        SettingsCell {
            width: root.width
            text: "更换头像"
            onClicked: root.view.toModifyUserHead()
            WebImage { id: avatar; x: root.width - 70; y: 4; width: 36; height: 36; radius: 18; url: root.view.avatar; placeholder: "HeadDefault" }
            Image { anchors.fill: avatar; source: root.view.pickedAvatar; mipmap: true }
        }
        Item { width: 1; height: 42 }
        SettingsCell { width: root.width; text: "昵称"; subTitle: root.view.nickname; onClicked: root.view.editNickname() }
        SettingsCell {
            width: root.width
            text: "性别"
            subTitle: root.view.sexArray[root.view.gender]
            onClicked: { root.showsDate = false; root.view.openSexPicker() }
        }
        SettingsCell { width: root.width; text: "生日"; subTitle: root.view.birthday; onClicked: { root.showsDate = true; root.view.openDatePicker() } }
        Item { width: 1; height: 42 }
        SettingsCell { width: root.width; text: "设置密码"; onClicked: root.view.changePassword() }
        SettingsCell { width: root.width; text: "绑定手机"; subTitle: root.view.mobile; onClicked: root.view.bindPhone() }
    }
    Rectangle {
        anchors.fill: parent
        color: "black"
        opacity: root.isPicking ? 0.3 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: 200 } }
        MouseArea { anchors.fill: parent; onClicked: root.view.resignAll() }
    }
    Rectangle {
        property real raised: root.isPicking ? 1 : 0
        y: root.height - height * raised
        width: root.width; height: 240
        visible: raised > 0
        color: App.Colors.page
        Behavior on raised { NumberAnimation { duration: 200; easing.type: Easing.InOutQuad } }
        MouseArea { anchors.fill: parent }
        Rectangle {
            width: root.width; height: 40
            TextButton { x: root.width - width - 5; height: 40; text: "完成"; onClicked: root.view.resignAll() }
        }
        Rectangle { x: 10; y: 120; width: root.width - 20; height: 40; radius: 6; color: App.Colors.line }
        PickerWheel {
            objectName: "pickerView"
            isOpen: root.isPicking
            y: 40; width: root.width
            visible: !root.showsDate
            model: root.view.sexArray
            row: root.view.gender
            onChosen: (row) => root.view.didSelectGender(row)
        }
        Row {
            x: 30; y: 40
            visible: root.showsDate
            PickerWheel {
                isOpen: root.isPicking
                width: (root.width - 60) / 3
                model: root.numbered(root.view.firstYear, root.view.lastYear - root.view.firstYear + 1, "年")
                row: root.view.year - root.view.firstYear
                onChosen: (row) => root.view.outPutDate(root.view.firstYear + row, root.view.month, root.view.day)
            }
            PickerWheel {
                isOpen: root.isPicking
                width: (root.width - 60) / 3
                model: root.numbered(1, 12, "月")
                row: root.view.month - 1
                onChosen: (row) => root.view.outPutDate(root.view.year, row + 1, root.view.day)
            }
            PickerWheel {
                isOpen: root.isPicking
                width: (root.width - 60) / 3
                model: root.numbered(1, 31, "日")
                row: root.view.day - 1
                usableRows: root.view.daysInMonth
                onChosen: (row) => root.view.outPutDate(root.view.year, root.view.month, row + 1)
            }
        }
    }
}
