import QtQuick
import Zoderi.PlayerWidgets as App

Rectangle {
    id: root
    required property App.MoviePlayerViewController view
    readonly property bool isFullScreen: view.player !== null && view.player.isFullScreen
    color: "black"

    // The viewer drags the page aside by the panel. Once let go far enough, it leaves from there.
    property real pageX: view.pageDrag ? view.pageDrag.pageX : 0
    Behavior on pageX {
        enabled: root.view.pageDrag !== null && !root.view.pageDrag.isPageDragged
        NumberAnimation { duration: 200; easing.type: Easing.OutCubic }
    }
    transform: Translate { x: root.pageX }

    MouseArea { anchors.fill: parent }                  // the tabs lie below
    App.Face {
        id: player
        width: parent.width
        height: root.isFullScreen ? parent.height : Math.ceil(parent.width * 9 / 16)
        of: root.view.player
        enabled: webPage.y > 0                          // or the keys would stay below the page
        Behavior on height { enabled: player.height > 0; NumberAnimation { duration: 300 } }
    }
    App.Face {
        anchors { fill: parent; topMargin: Math.ceil(root.width * 9 / 16) }
        visible: !root.isFullScreen
        enabled: player.enabled
        of: root.view.panel
    }
    App.Face {
        id: webPage
        y: root.view.isPresentControllerIn ? 0 : parent.height
        width: parent.width
        height: parent.height
        of: root.view.presentController
        Behavior on y { NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
    }
}
