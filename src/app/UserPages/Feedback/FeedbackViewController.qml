import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.FeedbackViewController view
    color: App.Colors.page
    clip: true

    MouseArea { anchors.fill: parent; onClicked: root.view.resignAll() }
    Column {
        x: 15; y: root.view.mobileTextField.isEditing ? -49 : 15
        spacing: 12
        Behavior on y { NumberAnimation { duration: 100 } }
        Rectangle {
            width: root.width - 30; height: 160; radius: 3
            TextInputArea {
                anchors.fill: parent
                view: root.view.feedbackTextView
                padding: 10
                placeholderColor: view.isEditing ? "transparent" : App.Colors.faint
            }
        }
        FormRow { width: root.width - 30; radius: 3; color: "white"; field: root.view.mobileTextField }
        TextButton { objectName: "submitButton"; width: root.width - 30; filled: true; text: "提交"; onClicked: root.view.commitFeedback() }
    }
}
