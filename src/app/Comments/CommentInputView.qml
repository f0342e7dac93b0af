import QtQuick
import Zoderi.Looks
import Zoderi.Comments as App

// Fills its page, and takes taps only where the bar is.
Item {
    id: root
    required property App.CommentInputView view

    Rectangle {
        id: bar
        objectName: "commentInputBar"
        property real shown: root.view.keyboard.isUp ? 1 : 0
        property real lift: root.view.keyboard.height
        Behavior on shown { NumberAnimation { duration: root.view.keyboard.duration; easing.type: Easing.OutCubic } }
        Behavior on lift { NumberAnimation { duration: root.view.keyboard.duration; easing.type: Easing.OutCubic } }
        visible: root.view.inputTextView.isEditing || shown > 0
        y: parent.height - height * shown - lift
        width: parent.width; height: input.height + 10

        MouseArea { anchors.fill: parent }
        Rectangle { width: parent.width; height: 1; color: App.Colors.line }
        GrowingTextView {
            id: input
            x: 15; y: 5; width: bar.width - 30
            view: root.view.inputTextView
            minimumHeight: 30
            maxLines: 10
            color: App.Colors.page
            textColor: "#202020"
            placeholderColor: "transparent"
            onDragStarted: root.view.scrollViewWillBeginDragging()
        }
        Item {
            objectName: "replyLabel"
            visible: input.isEmpty
            Icon { x: 28; y: 11; width: 18; height: 18; name: "addcomment-icon" }
            CommentLabel {
                x: 55; y: 5; width: bar.width - 80; height: 30
                text: root.view.inputTextView.placeholder
                color: "#a8a8a8"
                verticalAlignment: Text.AlignVCenter
                elide: Text.ElideRight
            }
        }
    }
}
