import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.VODPlayer as App
import Zoderi.Looks
import Zoderi.OrvoPlayer as App
import Zoderi.UIHelpper as App

Rectangle {
    id: root
    required property App.VODPlayerView view
    color: "black"
    clip: true

    Item {
        id: film
        anchors.fill: parent
        App.Face { anchors.fill: parent; of: root.view.playerLayerView }
        Touches {
            anchors.fill: parent
            view: root.view.touches
            onPressed: forceActiveFocus()               // whoever typed a comment is done
        }
        Layer { controls: root.view.smallControlPlayView; isOnDisplay: root.view.controlView === controls }
        Layer { controls: root.view.largeControlPlayView; isOnDisplay: root.view.controlView === controls }
    }
    Sheets { controls: root.view.controlView; behind: film }
    MidADStartTimeView {
        anchors { right: parent.right; bottom: parent.bottom; margins: 12 }
        seconds: root.view.controlView ? root.view.controlView.midAdTime : -1
    }

    // Its looks are made when it first comes on display, and stay.
    component Layer: App.Face {
        required property App.BaseControlView controls
        required property bool isOnDisplay
        function show() { if (isOnDisplay) of = controls }
        anchors.fill: parent
        visible: isOnDisplay
        onIsOnDisplayChanged: show()
        Component.onCompleted: show()
    }
}
