import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

UserRow {
    id: root
    property bool isSelected
    height: 45
    Text { x: 15; anchors.verticalCenter: parent.verticalCenter; text: root.text; color: root.isSelected ? App.Colors.accent : App.Colors.ink; font.pixelSize: 15 }
    Icon { x: root.width - 35; y: 12; width: 20; height: 20; visible: root.isSelected; name: "ChoiceOrange" }
}
