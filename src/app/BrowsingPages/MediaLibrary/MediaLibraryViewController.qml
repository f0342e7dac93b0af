pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

// The list itself never moves: it lies under the filters' rows and starts with as much room as they take. So the posters
// stay under the finger while the filters fold, and folding is neither a pull nor a turn.
Rectangle {
    id: root
    required property App.MediaLibraryViewController view
    readonly property real rowsHeight: view.filterViewController?.tableHeight ?? 0
    readonly property real barHeight: view.filterViewController?.footerView.height ?? 0
    readonly property real offset: table.list.contentY - table.list.originY
    property real fold: view.isFolded ? rowsHeight : 0
    property real rowHeight
    Behavior on fold { NumberAnimation { duration: 250; easing.type: Easing.OutQuad } }
    color: App.Colors.page
    clip: true

    App.Face {
        id: filters
        objectName: "filters"
        z: 1
        y: -Math.max(0, Math.min(root.fold, root.offset))       // never ahead of the first posters
        width: parent.width; height: root.rowsHeight + root.barHeight
        of: root.view.filterViewController
    }
    PhoneTable {
        id: table
        anchors { fill: parent; topMargin: root.barHeight }
        visible: root.view.filterViewController !== null
        view: root.view
        color: App.Colors.page
        topInset: root.rowsHeight
        loadingOffset: root.rowsHeight / 2
        bottomInset: Math.max(8, height - list.count * root.rowHeight)      // a short list folds, too
        model: root.view.cells
        list.preferredHighlightBegin: root.rowsHeight - root.fold      // a row with the focus isn't under them
        list.reuseItems: false                          // the pool keeps the rows' looks
        delegate: App.Face {
            required property App.MediaCell view
            width: table.width; height: view ? view.height : 0
            pool: looks
            of: view
            Component.onCompleted: root.rowHeight = height
        }
        NoDataView {
            anchors { fill: parent; topMargin: root.rowsHeight }
            visible: root.view.isNothingFound && !root.view.isLoadFailed
            image: "search-noresult"
            tips: "没有符合条件的内容"
        }
        LoadFailedView {
            parent: table.list.contentItem
            y: table.list.originY + root.rowsHeight
            width: table.width; height: table.height - root.rowsHeight
            visible: root.view.isLoadFailed
            pull: root.view.topRefreshView
        }
    }
    App.FacePool { id: looks }

    onOffsetChanged: if (table.isHeld) view.scrollViewDidDrag(offset)
    Connections {
        target: table
        function onIsHeldChanged() {
            if (!table.isHeld)
                return
            settle.stop()
            root.view.scrollViewWillBeginDragging(root.offset)
        }
        function onIsMovedChanged() {
            if (table.isMoved)
                return
            root.view.scrollViewDidEndMoving()
            if (root.view.isFolded && root.offset < root.rowsHeight)
                settle.restart()
        }
    }
    Connections {
        target: root.view
        function onScrollToTop() { settle.stop() }
    }
    NumberAnimation {                                   // ends a fold that the drag was too short for
        id: settle
        target: table.list; property: "contentY"
        to: table.list.originY + root.rowsHeight
        duration: 250; easing.type: Easing.OutQuad
    }
}
