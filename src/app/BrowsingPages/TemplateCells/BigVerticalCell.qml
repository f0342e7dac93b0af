import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.BigVerticalCell view
    TemplateCellItemView {
        anchors { fill: parent; leftMargin: 8; rightMargin: 8; topMargin: 8 }
        view: root.view.tile(0)
    }
}
