import QtQuick
import Zoderi.MoviePlayerView as App
import Zoderi.Looks
import Zoderi.UIHelpper as App

Rectangle {
    id: root
    required property App.VODPlayerView view
    color: "black"
    clip: true

    App.Face { anchors.fill: parent; of: root.view.playerLayerView }
    Touches {
        anchors.fill: parent
        view: root.view
        onPressed: forceActiveFocus()                   // whoever typed a comment is done
    }
    Layer { controls: root.view.smallControlPlayView }
    Layer { controls: root.view.largeControlPlayView }

    // Its looks are made when it first comes on display, and stay.
    component Layer: App.Face {
        id: layer
        required property App.BaseControlView controls
        readonly property bool isOnDisplay: root.view.controlView === controls
        function show() { if (isOnDisplay) of = controls }
        anchors.fill: parent
        visible: isOnDisplay
        onIsOnDisplayChanged: show()
        Component.onCompleted: show()
    }
}
