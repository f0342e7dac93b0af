import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

Rectangle {
    id: root
    required property App.MessageToolBar view
    implicitHeight: input.height + 10

    Rectangle {
        y: -3; width: parent.width; height: 3
        gradient: Gradient {
            GradientStop { position: 0; color: "transparent" }
            GradientStop { position: 1; color: "#22000000" }
        }
    }
    GrowingTextView {
        id: input
        objectName: "growingTextView"
        x: 10; y: 5; width: root.width - 20
        view: root.view.growingTextView
        minimumHeight: 40
        font.pixelSize: 15
        color: "#dbdde1"
        placeholderColor: "#888888"
        border.width: 0
    }
}
