import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Item {
    id: root
    required property App.SearchTopTitleCell view
    Rectangle {
        anchors { fill: parent; topMargin: 5 }
        Rectangle { x: 10; anchors.verticalCenter: parent.verticalCenter; width: 3; height: 14; color: App.Colors.accent }
        SearchLine { x: 19; anchors.verticalCenter: parent.verticalCenter; width: parent.width - 29; text: root.view.titleLabel; color: App.Colors.ink; font.pixelSize: 15 }
    }
}
