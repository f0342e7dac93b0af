pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App
import Zoderi.Looks

Item {
    id: root
    required property App.TrumpViewController view
    clip: true

    App.Face { anchors.fill: parent; of: root.view.backgroundView }
    EndlessPages {
        id: cards
        objectName: "cards"
        function showCurrent() { positionViewAtIndex(root.view.pageControl.currentPage, PathView.Center) }
        anchors.fill: parent
        model: root.view.ring
        delegate: TrumpCollectionViewCell {
            required property App.TrumpCardView view
            width: cards.width; height: cards.height
            visible: Math.abs(x) < width - 1            // nothing beside the page gets the focus
            card: view
            pool: looks
        }
        function turn(way: int) {
            if (count < 2)
                return
            forceActiveFocus()                          // what had it leaves
            way > 0 ? incrementCurrentIndex() : decrementCurrentIndex()
            root.view.scrollViewDidEndDecelerating(currentIndex)
        }
        onSwiped: way => turn(way)
        WheelHandler { onRotationChanged: if (Math.abs(rotation) >= 15) { cards.turn(-rotation); rotation = 0 } }      // a notch
        onMovementEnded: root.view.scrollViewDidEndDecelerating(currentIndex)
        Component.onCompleted: showCurrent()
    }
    App.FacePool { id: looks }                          // made anew, a card's looks would hold up the turn
    IconButton {
        objectName: "noCards"
        anchors.centerIn: parent
        width: 190; height: 190
        visible: cards.count === 0 && !root.view.isLoading
        name: root.view.isLoadFailed ? "no-connect-icon" : "search-noresult"
        iconSize: 110
        under: true
        text: root.view.isLoadFailed ? "加载失败，点击重试" : "暂无内容"
        color: "white"
        font.pixelSize: 15
        onClicked: root.view.startOperation()
    }
    Connections {
        target: root.view
        function onScrollToCurrentPage() { cards.showCurrent() }
        function onTurn(way: int) { cards.turn(way) }
    }
    Text {
        x: 54; width: parent.width - 108; height: 44
        text: root.view.title
        color: "white"
        font.pixelSize: 17
        elide: Text.ElideRight
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    IconButton {
        objectName: "cardShare"
        x: parent.width - 54
        name: "wangpai-share-icon-nor"; pressedName: "wangpai-share-icon-pre"
        onClicked: root.view.shareAction()
    }
    App.Face { y: 48; width: parent.width; height: 7; of: root.view.pageControl }
    BreathLoadingView { anchors.centerIn: parent; visible: root.view.isLoading }
}
