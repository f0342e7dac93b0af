pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.BarrageViews as App

Item {
    id: root
    required property App.BarrageScrollView view
    property bool isAtNewest: true                      // as far as the viewer has a say
    property real sunk: 0                               // a new bubble and those above it rise by its height
    clip: true

    function showNewest() {
        list.positionViewAtBeginning()
        isAtNewest = true
    }

    ListView {
        id: list
        objectName: "barrageList"
        anchors { fill: parent; bottomMargin: 6 }
        transform: Translate { y: root.sunk }
        verticalLayoutDirection: ListView.BottomToTop
        flickableDirection: Flickable.VerticalFlick
        displayMarginBeginning: 70
        displayMarginEnd: 70
        cacheBuffer: 0
        reuseItems: true
        currentIndex: -1
        model: root.view.bubbles
        delegate: BarrageView { width: list.width; orientation: root.view.orientation }
        MouseArea { parent: list; anchors.fill: parent; onClicked: (mouse) => root.view.tap(Qt.point(mouse.x, mouse.y)) }
    }
    ListWheel {
        flickable: list
        onIsMovedChanged: {
            if (isMoved)
                back.stop()
            root.isAtNewest = !isMoved && list.atYEnd
            isMoved ? root.view.scrollViewWillBeginDragging() : root.view.scrollViewDidEndMoving(list.atYEnd)
        }
    }
    NumberAnimation { id: rise; target: root; property: "sunk"; to: 0; duration: 150; easing.type: Easing.InOutQuad }
    NumberAnimation {
        id: back
        target: list; property: "contentY"
        duration: 300; easing.type: Easing.InOutQuad
        onFinished: root.showNewest()
    }
    Connections {
        target: root.view
        function onDidAddBarrage() {
            if (!root.isAtNewest)
                return
            root.showNewest()
            rise.stop()
            root.sunk = Math.min(root.sunk + (list.itemAtIndex(0)?.height ?? 0), list.displayMarginEnd)
            rise.start()
        }
        function onScrollToNewest() {
            list.cancelFlick()
            back.to = list.originY + list.contentHeight - list.height
            back.restart()
        }
    }
}
