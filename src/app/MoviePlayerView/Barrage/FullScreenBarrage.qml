import QtQuick
import Zoderi.Looks
import Zoderi.BarrageViews as App

Item {
    id: root
    required property App.FullScreenBarrage view

    Rectangle {
        anchors.fill: parent
        visible: root.view.dismissInputBtn
        color: "#4d000000"
        MouseArea { objectName: "dismissInputBtn"; anchors.fill: parent; onClicked: root.view.clickDismissBtn(); onWheel: {} }
    }
    Rectangle {
        objectName: "barrageTextField"
        property real lift: root.view.keyboard.height
        Behavior on lift { NumberAnimation { duration: root.view.keyboard.duration; easing.type: Easing.OutCubic } }
        y: root.height - height - lift
        width: parent.width; height: 40
        color: "#e6000000"
        visible: root.view.barrageTextField.isEditing || opacity > 0
        opacity: root.view.dismissInputBtn ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: root.view.keyboard.duration } }
        TextInputField {
            anchors.fill: parent
            view: root.view.barrageTextField
            color: "white"
            font.pixelSize: 14
            leftPadding: 12; rightPadding: 12
        }
    }
}
