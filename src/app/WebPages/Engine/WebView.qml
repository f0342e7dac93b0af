import QtQuick
import Zoderi.WebPages as App

Rectangle {
    id: root
    required property App.WebView view
    color: view?.isOpaque ? "white" : "transparent"

    // The window stands still while the engine's libraries load, so the first page waits until it has slid in.
    Timer { id: sliding; interval: 350; running: root.view !== null && !root.view.isEngineLoaded() }
    property bool isComplete: false
    readonly property bool isWanted: isComplete && !sliding.running && String(view?.request ?? "") !== ""
    onIsWantedChanged: if (isWanted) seat.start(view)
    Component.onCompleted: isComplete = true

    App.WebEngineSeat { id: seat; anchors.fill: parent }
}
