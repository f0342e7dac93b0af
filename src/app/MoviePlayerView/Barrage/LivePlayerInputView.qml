import QtQuick
import Zoderi.Looks
import Zoderi.BarrageViews as App

Item {
    id: root
    required property App.LivePlayerInputView view

    MouseArea {
        objectName: "hideButton"
        parent: root.Window.contentItem
        visible: root.view.hideButton
        width: parent ? parent.width : 0
        height: parent ? parent.height - bar.lift - bar.height : 0
        z: 1
        onClicked: root.view.dismissKeyboard()
    }
    Rectangle {
        id: bar
        objectName: "barrageInputBar"
        visible: !root.view.isTextFieldHidden || root.view.isSpeakSwitchShown
        property real lift: root.view.hideButton ? root.view.keyboard.height : 0
        Behavior on lift { NumberAnimation { duration: root.view.keyboard.duration; easing.type: Easing.OutCubic } }
        y: root.height - height - lift
        width: parent.width; height: input.height + 14
        Behavior on height { NumberAnimation { duration: 100 } }
        color: "#ecedf1"

        MouseArea { anchors.fill: parent }
        Rectangle { width: parent.width; height: 1; color: "#dbdcdf" }
        App.Face {
            x: 10; width: 56; height: 30
            anchors.verticalCenter: input.verticalCenter
            visible: root.view.isSpeakSwitchShown
            of: root.view.speakSwitch
        }
        GrowingTextView {
            id: input
            objectName: "barrageInput"
            visible: !root.view.isTextFieldHidden
            x: root.view.isSpeakSwitchShown ? 76 : 10; y: 7
            width: bar.width - 10 - x
            Behavior on x { NumberAnimation { duration: 200 } }
            view: root.view.textField
            minimumHeight: 36
            maxLines: 2
        }
    }
}
