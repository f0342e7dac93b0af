pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App

PathView {
    id: root
    objectName: "pictures"
    required property App.CycleScrollView view
    interactive: count > 1
    pathItemCount: 3                                // the current page and its neighbours
    snapMode: PathView.SnapOneItem
    highlightRangeMode: PathView.StrictlyEnforceRange
    preferredHighlightBegin: 0.5
    preferredHighlightEnd: 0.5
    highlightMoveDuration: 350
    flickDeceleration: 600
    path: Path {
        startX: -root.width; startY: root.height / 2
        PathLine { x: 2 * root.width; y: root.height / 2 }
    }
    currentIndex: view.position
    onCountChanged: positionViewAtIndex(view.position, PathView.Center)         // new pages begin at their first
    onDraggingChanged: dragging ? view.scrollViewWillBeginDragging() : view.scrollViewDidEndDragging()
    onMovementEnded: view.scrollViewDidEndDecelerating(currentIndex)
}
