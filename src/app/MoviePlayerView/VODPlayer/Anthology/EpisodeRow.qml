import QtQuick
import Zoderi.Looks
import Zoderi.VODPlayer as App

// The looks of a list of episodes, but for its items.
Rectangle {
    id: root
    required property App.AnthologyBaseCell row
    property alias delegate: collectionView.delegate
    property real itemHeight: 0
    property real headHeight: 40
    property bool isAlone: false                        // no other list lies under it
    implicitHeight: headHeight + itemHeight + 12
    color: "white"

    Text {
        anchors { left: parent.left; right: more.left; leftMargin: 10; rightMargin: 10 }
        height: root.headHeight
        visible: height > 0
        verticalAlignment: Text.AlignVCenter
        text: root.row.title
        elide: Text.ElideRight
        color: App.Colors.ink
        font.pixelSize: 15
    }
    IconButton {
        id: more
        objectName: "moreButton"
        x: parent.width - width
        height: root.headHeight
        LayoutMirroring.enabled: true                   // the arrow behind the word
        LayoutMirroring.childrenInherit: true
        visible: !root.row.isMoreHidden && root.headHeight > 0
        text: "更多"
        name: "seemore-icon"; iconSize: 16
        color: App.Colors.grey
        font.pixelSize: 12
        onClicked: root.row.moreButton()
    }
    ListView {
        id: collectionView
        objectName: "collectionView"
        y: root.headHeight
        width: parent.width; height: root.itemHeight
        visible: !root.row.isLoading
        orientation: ListView.Horizontal
        keyNavigationEnabled: false
        boundsBehavior: Flickable.DragAndOvershootBounds
        clip: !root.isAlone                             // the wheel beside it counts, too
        spacing: 8
        header: Item { width: 10; height: 1 }           // margins are the refresh views'
        footer: Item { width: 10; height: 1 }
        model: root.row.videoList

        function centre(row: int, animated: bool) {
            const from = contentX
            forceLayout()
            positionViewAtIndex(row, ListView.Center)
            if (!animated || from === contentX)
                return
            movement.from = from
            movement.to = contentX
            movement.restart()
        }
        onWidthChanged: if (root.row.selectedIndex >= 0) centre(root.row.selectedIndex, false)
        onMovementStarted: movement.stop()
        // A page that waited comes in now, and the tiles stay where the finger left them.
        onDraggingChanged: {
            const held = count, pulled = originX - contentX
            root.row.setDragged(dragging)
            if (count > held)
                contentX -= pulled + headerItem.width
        }
    }
    NumberAnimation { id: movement; target: collectionView; property: "contentX"; duration: 250; easing.type: Easing.OutCubic }
    ListWheel { id: wheel; enabled: root.isAlone; flickable: collectionView; across: true }
    PullToRefresh { flickable: collectionView; isMoved: wheel.isMoved; view: root.row.leftRefresh }
    PullToRefresh { flickable: collectionView; isMoved: wheel.isMoved; view: root.row.rightRefresh }
    BreathLoadingView {
        anchors.horizontalCenter: parent.horizontalCenter
        y: root.headHeight + (root.itemHeight - height) / 2
        visible: root.row.isLoading
    }
    Connections {
        target: root.row
        function onScrollToItem(row) { collectionView.centre(row, true) }
        function onScrollToStart() { collectionView.positionViewAtBeginning() }
        function onShowAtLeftEdge(row) {
            movement.stop()
            collectionView.forceLayout()
            collectionView.positionViewAtIndex(row, ListView.Beginning)
        }
    }
}
