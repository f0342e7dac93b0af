import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.Comments as App

T.AbstractButton {
    id: root
    required property App.CommentTabbarView view
    objectName: "commentButton"
    onClicked: view.commentInputViewShow()
    background: Rectangle {
        color: "#edeff4"
        Rectangle { width: parent.width; height: 1; color: App.Colors.line }
        Rectangle {
            x: 10; y: 6; width: parent.width - 20; height: 33
            radius: 5
            color: root.pressed ? App.Colors.page : "white"
            border.color: "#ccced4"
            Row {
                anchors.centerIn: parent
                spacing: 8
                Icon { width: 18; height: 18; anchors.verticalCenter: parent.verticalCenter; name: "addcomment-icon" }
                CommentLabel { anchors.verticalCenter: parent.verticalCenter; text: "发表评论"; color: "#a8a8a8" }
            }
        }
    }
}
