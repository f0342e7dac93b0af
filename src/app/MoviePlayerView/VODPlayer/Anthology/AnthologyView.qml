pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.VODPlayer as App

Rectangle {
    id: root
    required property App.AnthologyView view
    color: App.Colors.page

    BreathLoadingView { anchors.centerIn: parent; visible: root.view.isLoading && !root.view.isLoadFailed }
    T.AbstractButton {
        objectName: "retryButton"
        anchors.fill: parent
        visible: root.view.isLoading && root.view.isLoadFailed
        opacity: pressed ? 0.55 : 1
        text: "加载失败，点我重试"
        onClicked: root.view.clickRetry()
        contentItem: NoDataView { image: "no-connect-icon"; tips: "加载失败，点我重试" }
    }
    ListWheel { flickable: table }
    Flickable {
        id: table
        anchors.fill: parent
        visible: !root.view.isLoading
        contentHeight: cells.height
        boundsBehavior: Flickable.DragAndOvershootBounds
        clip: true
        Column {
            id: cells
            width: parent.width
            topPadding: 5; bottomPadding: 5
            spacing: 5
            move: Transition { NumberAnimation { properties: "y"; duration: 200; easing.type: Easing.OutCubic } }
            App.Face {
                width: parent.width
                height: item ? item.implicitHeight : 0
                enabled: !root.view.isOfVideoBefore
                of: root.view.detailCell
            }
            Repeater {
                model: root.view.rows
                App.Face {
                    required property QtObject view
                    width: cells.width
                    height: item ? item.implicitHeight : 0
                    of: view
                }
            }
        }
    }
    Connections {
        target: root.view
        function onScrollToTop() { table.contentY = 0 }
    }
    Connections {                               // a list that comes late, further up, doesn't push away what is looked at
        id: late
        target: root.view.rows
        property var seen
        function onModelAboutToBeReset() {
            const top = Array.from(cells.children).find(row => row.y + row.height > table.contentY)
            seen = { view: top?.of, below: table.contentY - (top?.y ?? 0) }
        }
        function onModelReset() { rowsCame.start() }
    }
    Timer {
        id: rowsCame
        interval: 0
        onTriggered: {
            cells.forceLayout()
            const row = Array.from(cells.children).find(row => late.seen.view && row.of === late.seen.view)
            if (row)
                table.contentY = row.y + late.seen.below
            table.returnToBounds()
        }
    }
}
