import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A field of a form on its grey ground.
Rectangle {
    id: root
    required property App.TextInputField field
    property alias leftInset: input.leftPadding
    property real rightInset: 0
    width: 280
    height: 44
    radius: 4
    color: App.Colors.page
    border { width: 1; color: root.field.isEditing ? "#f7b080" : App.Colors.page }

    TextInputField {
        id: input
        anchors { fill: parent; rightMargin: root.rightInset }
        view: root.field
        leftPadding: 10
        rightPadding: 10
    }
}
