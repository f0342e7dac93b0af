pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.PlayerWidgets as App
import Zoderi.Looks
import Zoderi.OrvoPlayer as App

Rectangle {
    id: root
    required property App.PlayerVideoView view
    color: "black"
    clip: true

    FocusScope {
        id: picture
        anchors.fill: parent
        App.Face { anchors.fill: parent; of: root.view.playerLayerView }
        T.Control {                                     // a place on the Tab key's way, where no button takes the other keys
            id: place
            anchors.fill: parent
            enabled: sheets.count === 0
            focusPolicy: Qt.TabFocus
            opacity: root.view.controlView?.isControlHide ? 0 : 1       // the frame round it goes with the bars
            onVisualFocusChanged: if (visualFocus) root.view.showBars()
            Keys.onTabPressed: (event) => {             // it goes on to their buttons
                root.view.showBars()
                event.accepted = false
            }
        }
        Touches {
            anchors.fill: parent
            view: root.view.touches
            onPressed: forceActiveFocus()               // whoever typed a comment is done
        }
        Repeater {
            model: root.view.layerList
            App.Face {                                  // its looks are made when it first comes on display, and stay
                required property App.BaseControlView view
                readonly property bool isOnDisplay: root.view.controlView === view
                function show() { if (isOnDisplay) of = view }
                anchors.fill: parent
                visible: isOnDisplay
                onIsOnDisplayChanged: show()
                Component.onCompleted: show()
            }
        }
    }
    Sheets { id: sheets; controls: root.view.controlView; behind: picture }
    MidADStartTimeView {
        anchors { right: parent.right; bottom: parent.bottom; margins: 12 }
        seconds: root.view.controlView ? root.view.controlView.midAdTime : -1
    }
    Item {
        id: above                                       // all others, or their presses wouldn't come here
        anchors.fill: parent
        PointHandler { id: finger; onActiveChanged: root.view.hold(active) }
        HoverHandler {
            readonly property point place: point.position
            onPlaceChanged: movement.restart()
        }
        Timer { id: movement; interval: 3000 }
        MouseArea {                                     // a mouse that rests isn't part of the film
            anchors.fill: parent
            visible: above.height === Window.contentItem?.height       // in full screen
            acceptedButtons: Qt.NoButton
            cursorShape: movement.running ? Qt.ArrowCursor : Qt.BlankCursor
        }
        readonly property Item focusItem: Window.activeFocusItem
        onFocusItemChanged: root.view.keepBars()        // by the Tab key
        Timer {                                         // a button goes with its bar
            interval: 0
            running: picture.activeFocus && !above.focusItem?.visible
            onTriggered: place.forceActiveFocus()
        }
    }
}
