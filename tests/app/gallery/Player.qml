import QtQuick
import Zoderi.UIHelpper as App

Rectangle {
    id: root
    required property QtObject controls
    gradient: Gradient {
        GradientStop { position: 0; color: "#cfe8f7" }
        GradientStop { position: 0.6; color: "#f6d9a8" }
        GradientStop { position: 1; color: "#e8ece4" }
    }
    App.Face { anchors.fill: parent; of: root.controls }
}
