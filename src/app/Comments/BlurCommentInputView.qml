import QtQuick
import Zoderi.Looks
import Zoderi.Comments as App

Item {
    id: root
    required property App.BlurCommentInputView view

    MouseArea { objectName: "visualEfView"; anchors.fill: parent; onClicked: root.view.tapGestureAction(); onWheel: {} }
    Rectangle {
        id: strip
        objectName: "inputBgView"
        property real lift: root.view.keyboard.height
        Behavior on lift { NumberAnimation { duration: root.view.keyboard.duration + 500; easing.type: Easing.OutQuint } }
        visible: root.view.inputBgView
        y: parent.height - height - lift
        width: parent.width; height: input.height + 10
        color: "#edeff4"
        MouseArea { anchors.fill: parent }
        Rectangle { width: parent.width; height: 1; color: "#dfe1e5" }
        GrowingTextView { id: input; x: 10; y: 5; width: strip.width - 20; view: root.view.inputTextView }
    }
}
