pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Item {
    id: root
    required property App.SearchHistoryView view
    readonly property real half: width / 2 - 10

    Rectangle {
        anchors { fill: parent; topMargin: 5; bottomMargin: 5 }
        Rectangle { width: parent.width; height: 1; color: App.Colors.line }
        Rectangle { y: parent.height - 1; width: parent.width; height: 1; color: App.Colors.line }
        Text { x: 10; height: 40; text: "历史搜索"; color: App.Colors.grey; font.pixelSize: 15; verticalAlignment: Text.AlignVCenter }
        IconButton { objectName: "historyClear"; x: parent.width - 44; height: 40; name: "DeleteIconNor"; iconSize: 20; onClicked: root.view.clearButtonAction() }
        Repeater {
            model: root.view.historyData
            HistoryItemView {
                id: entry
                required property int index
                required property string modelData
                x: index % 2 * root.half + 10; y: Math.floor(index / 2) * 40 + 40
                width: root.half
                text: modelData
                onClicked: root.view.itemClickAction(modelData)
                Rectangle { width: 2 * root.half; height: 1; color: "#80dddddd"; visible: entry.index % 2 === 0 }
            }
        }
    }
}
