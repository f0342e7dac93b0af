import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// The rows of a list of records, or the picture that says that there are none.
Rectangle {
    id: root
    property alias model: list.model
    property alias delegate: list.delegate
    property alias isEmpty: nothing.visible
    property string emptyImage
    property string emptyTips
    property bool isLoadFailed: false
    signal retried()
    color: App.Colors.page

    ListView { id: list; objectName: "tableView"; anchors.fill: parent; clip: true; bottomMargin: 10; reuseItems: true }
    ListWheel { flickable: list }
    BreathLoadingView { anchors.centerIn: parent; visible: list.count === 0 && !root.isEmpty }
    NoDataView {
        id: nothing
        objectName: "nodataView"
        anchors { fill: parent; bottomMargin: 64 }
        image: root.isLoadFailed ? "no-connect-icon" : root.emptyImage
        tips: root.isLoadFailed ? "加载失败，点击重试" : root.emptyTips
        TapArea {
            visible: root.isLoadFailed
            onClicked: root.retried()
        }
    }
}
