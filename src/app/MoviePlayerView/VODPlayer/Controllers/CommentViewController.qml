pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.VODPlayer as App

Rectangle {
    id: root
    required property App.CommentViewController view
    color: App.Colors.page
    clip: true

    App.Face { id: tabs; width: parent.width; height: 38; of: root.view.yrSegement }
    PagesInARow {
        id: pager
        anchors { top: tabs.bottom; left: parent.left; right: parent.right; bottom: parent.bottom }
        model: root.view.pages
        wanted: root.view.currentPage
        delegate: App.Face {
            required property QtObject view
            of: view
            width: pager.width; height: pager.height
            visible: Math.abs(x - pager.contentX) < width       // the Tab key stays on the page in view
        }
        onMovementEnded: root.view.clickChangePage(currentIndex)

        // Drawn beyond its first page it stays, and the whole page follows the finger.
        boundsMovement: Flickable.StopAtBounds
        boundsBehavior: Flickable.DragOverBounds                // a flick's way beyond would count for the next drag
        onHorizontalOvershootChanged: if (dragging) root.view.pageDrag.handlePan(-2 * horizontalOvershoot)
        onDraggingChanged: if (!dragging) root.view.pageDrag.handlePanEnded(width)
    }
    T.AbstractButton {
        objectName: "activityButton"
        width: 70; height: 50
        x: root.view.isActivityButtonIn ? root.width - width : root.width
        y: pager.y + pager.height / 2 - height
        visible: root.view.activityButton !== ""
        onClicked: root.view.clickActivityButton()
        contentItem: WebImage { url: root.view.activityButton; fits: true; fades: false; background: "transparent" }
        Behavior on x {
            enabled: root.view.isActivityButtonIn
            NumberAnimation { duration: 300; easing.type: Easing.OutCubic }
        }
    }
}
