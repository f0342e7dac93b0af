import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// The rows of a list of records, or the picture that says that there are none.
Rectangle {
    id: root
    property alias model: list.model
    property alias delegate: list.delegate
    property alias isEmpty: nothing.visible
    property alias emptyImage: nothing.image
    property alias emptyTips: nothing.tips
    color: App.Colors.page

    ListView { id: list; objectName: "tableView"; anchors.fill: parent; clip: true; bottomMargin: 10; reuseItems: true }
    ListWheel { flickable: list }
    NoDataView { id: nothing; objectName: "nodataView"; anchors { fill: parent; bottomMargin: 64 } }
}
