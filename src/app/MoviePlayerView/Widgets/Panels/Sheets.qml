pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.PlayerWidgets as App

// The sheets over a layer of controls.
Repeater {
    id: root
    required property App.BaseControlView controls
    required property Item behind                       // what they lie over; it shows through them
    model: controls ? controls.sheets : null
    App.Face {
        id: face
        required property QtObject view
        anchors.fill: parent
        of: view
        Binding { target: face.item; property: "behind"; value: root.behind }
    }
}
