import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

SearchRow {
    id: root
    required property App.SearchSuggestTitleCell view
    cell: view
    SearchLine {
        anchors { left: parent.left; right: parent.right; margins: 10; verticalCenter: parent.verticalCenter }
        text: root.view.titleLabel
        color: App.Colors.ink
        font.pixelSize: 14
    }
}
