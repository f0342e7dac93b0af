pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Rectangle {
    id: root
    required property App.NewSearchViewController view
    color: "#f4f5f9"
    clip: true

    ListView {
        id: table
        objectName: "searchTable"
        anchors { fill: parent; bottomMargin: root.view.keyboard.height }
        boundsBehavior: Flickable.DragAndOvershootBounds
        flickableDirection: Flickable.VerticalFlick
        cacheBuffer: 700
        model: root.view.tableView
        delegate: App.Face {
            required property App.SearchRowView view
            width: table.width; height: view ? view.height : 0
            of: view
        }
        onContentYChanged: root.view.scrollViewDidScroll(contentY - originY)
    }
    Item {
        parent: table.contentItem                       // under the history, and gives way to a pull
        y: table.originY + table.contentHeight
        width: table.width; height: Math.max(200, table.height - table.contentHeight)
        visible: root.view.isWithoutRanks
        LoadFailedView { anchors.fill: parent; visible: root.view.isRankLoadFailed; pull: root.view.topRefreshView }
        NoDataView { anchors.fill: parent; visible: !root.view.isRankLoadFailed; image: "search-noresult"; tips: "暂无榜单" }
    }
    ListWheel { id: wheel; flickable: table }
    PullToRefresh { flickable: table; view: root.view.topRefreshView }
    PullToRefresh { flickable: table; isMoved: wheel.isMoved; view: root.view.bottomRefreshView }
    Rectangle {
        anchors.fill: parent
        color: "#33000000"
        visible: root.view.hasKeyboardShadow
        MouseArea { objectName: "searchShadow"; anchors.fill: parent; onPressed: root.view.touchesBegan() }
    }
    BreathLoadingView { anchors { centerIn: parent; verticalCenterOffset: -39 } visible: root.view.isLoading }
    App.Face { anchors.fill: parent; of: root.view.errorResultView }
}
