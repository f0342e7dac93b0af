import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Rectangle {
    id: root
    required property App.SearchResultStarInfoView view
    WebImage { x: 10; y: 12; width: 96; height: 96; radius: 48; url: root.view.iconImageView; placeholder: "light-gray-placeholder"; background: "transparent" }
    Column {
        anchors { left: parent.left; right: more.left; leftMargin: 122; verticalCenter: parent.verticalCenter }
        spacing: 3
        SearchLine { width: parent.width; text: root.view.nameLabel; color: App.Colors.ink; font.pixelSize: 17; bottomPadding: 3 }
        SearchLine { width: parent.width; text: root.view.occupationLabel }
        SearchLine { width: parent.width; text: root.view.birthdayLabel }
        SearchLine { width: parent.width; text: root.view.areaLabel }
    }
    Icon { id: more; anchors { right: parent.right; rightMargin: 10; verticalCenter: parent.verticalCenter } width: 16; height: 16; name: "titlemore-grey-icon" }
    Rectangle { x: 10; y: parent.height - 1; width: parent.width - x; height: 1; color: App.Colors.line }
    TapArea { objectName: "starInfo"; onClicked: root.view.tapGestureAction() }
}
