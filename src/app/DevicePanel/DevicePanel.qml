pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Controls.Basic
import QtQuick.Layouts
import Zoderi.DevicePanel as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.DevicePanel view
    color: "#f4f4f4"
    Window.onActiveChanged: view.readInstalledApps()    // the viewer may have installed one on the phone

    component HalfButton: Button { Layout.fillWidth: true; Layout.preferredWidth: 1 }

    Flickable {                                         // for a small screen
        id: scroller
        anchors.fill: parent
        contentHeight: settings.height + 24
        ScrollBar.vertical: ScrollBar {}
    }
    GridLayout {
        id: settings
        parent: scroller.contentItem
        anchors { left: parent.left; right: parent.right; top: parent.top; margins: 12 }
        columns: 2
        columnSpacing: 8
        rowSpacing: 8

        RowLayout {
            Layout.columnSpan: 2
            spacing: 8
            HalfButton { text: "向左转"; onClicked: root.view.turn(-1) }
            HalfButton { text: "向右转"; onClicked: root.view.turn(1) }
        }
        Label { text: "网络" }
        ComboBox {
            objectName: "network"
            Layout.fillWidth: true
            model: root.view.networks
            currentIndex: root.view.networkIndex
            onActivated: (index) => root.view.networkChosen(index)
        }
        Label { text: "运营商" }
        ComboBox {
            Layout.fillWidth: true
            model: root.view.carriers
            currentIndex: root.view.carrierIndex
            onActivated: (index) => root.view.carrierChosen(index)
        }
        RowLayout {
            Layout.columnSpan: 2
            spacing: 8
            HalfButton { objectName: "homeButton"; text: "回到桌面"; enabled: !root.view.isAway; onClicked: root.view.homeClicked() }
            HalfButton { text: "锁屏"; enabled: !root.view.isAway; onClicked: root.view.lockClicked() }
        }
        Button {
            objectName: "returnButton"
            Layout.fillWidth: true; Layout.columnSpan: 2
            text: "返回应用"; enabled: root.view.isAway
            onClicked: root.view.returnClicked()
        }
        Button { Layout.fillWidth: true; Layout.columnSpan: 2; text: "内存警告"; onClicked: root.view.memoryWarningClicked() }
        Label { text: "音量" }
        Slider { Layout.fillWidth: true; value: root.view.volume; onMoved: root.view.volumeMoved(value) }
        Label { text: "已安装" }
        Row {
            spacing: 12
            Repeater {
                model: ["QQ", "微信", "微博"]
                CheckBox {
                    required property string modelData
                    required property int index
                    padding: 0
                    text: modelData
                    checked: root.view.installedApps[index]
                    onToggled: root.view.appToggled(index, checked)
                }
            }
        }
        Flow {
            Layout.fillWidth: true; Layout.columnSpan: 2
            spacing: 12
            CheckBox { padding: 2; text: "屏幕键盘"; onToggled: root.view.screenKeyboardToggled(checked) }
            CheckBox { padding: 2; text: "禁止App内购买"; onToggled: root.view.paymentsForbiddenToggled(checked) }
            CheckBox { padding: 2; text: "允许通知"; checked: true; onToggled: root.view.notificationsToggled(checked) }
        }
        TextField {
            Layout.fillWidth: true; Layout.columnSpan: 2
            placeholderText: "打开链接（zoderi://…）"
            onAccepted: root.view.linkEntered(text)
        }
        TextField {
            Layout.fillWidth: true; Layout.columnSpan: 2
            placeholderText: "推送内容（JSON）"
            onAccepted: root.view.pushEntered(text)
        }
        Text { Layout.fillWidth: true; Layout.columnSpan: 2; visible: text !== ""; text: root.view.notice; wrapMode: Text.Wrap }
        Label { Layout.fillWidth: true; Layout.columnSpan: 2; text: root.view.message; color: "#c02000"; wrapMode: Text.Wrap }
    }
}
