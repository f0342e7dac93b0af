import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

Item {
    id: root
    required property QtObject controls
    Rectangle {
        id: film
        anchors.fill: parent
        gradient: Gradient {
            GradientStop { position: 0; color: "#cfe8f7" }
            GradientStop { position: 0.6; color: "#f6d9a8" }
            GradientStop { position: 1; color: "#e8ece4" }
        }
        App.Face { anchors.fill: parent; of: root.controls }
    }
    Sheets { controls: root.controls; behind: film }
    MidADStartTimeView { anchors { right: parent.right; bottom: parent.bottom; margins: 12 } seconds: root.controls.midAdTime }
}
