import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

SearchRow {
    id: root
    required property App.SearchSuggestImageCell view
    cell: view
    WebImage { x: 10; y: 8; width: 63; height: 88; radius: 3; url: root.view.iconImageView }
    Column {
        anchors { left: parent.left; right: parent.right; leftMargin: 85; rightMargin: 10; verticalCenter: parent.verticalCenter }
        spacing: 5
        SearchLine { width: parent.width; text: root.view.nameLabel; color: App.Colors.ink; font.pixelSize: 16 }
        SearchLine { width: parent.width; text: root.view.descLabel }
        SearchLine { width: parent.width; text: root.view.directorLabel }
    }
}
