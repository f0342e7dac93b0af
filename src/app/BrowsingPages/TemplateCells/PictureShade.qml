import QtQuick

// Darkens the lower end of a picture, so that white text on it reads well.
Rectangle {
    anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
    gradient: Gradient {
        GradientStop { position: 0; color: "#00000000" }
        GradientStop { position: 1; color: "#b3000000" }
    }
}
