pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App
import Zoderi.Looks

EndlessPages {
    id: root
    objectName: "pictures"
    required property App.CycleScrollView view
    currentIndex: view.position
    onCountChanged: positionViewAtIndex(view.position, PathView.Center)         // new pages begin at their first
    onSwiped: way => view.turn(way)
    onDraggingChanged: dragging ? view.scrollViewWillBeginDragging() : view.scrollViewDidEndDragging()
    onMovementEnded: view.scrollViewDidEndDecelerating(currentIndex)
    // A tap stops a turn, and the strip may go back.
    onCurrentIndexChanged: if (!moving && currentIndex !== view.position) view.scrollViewDidEndDecelerating(currentIndex)
}
