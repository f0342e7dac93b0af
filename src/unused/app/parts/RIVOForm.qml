import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

// The fields of an older account page above its button.
Rectangle {
    id: root
    required property App.RIVOAccountPage page
    default property alias rows: column.data
    property alias buttonTitle: button.text
    readonly property real rowWidth: width - 30
    readonly property real end: button.y + button.height
    signal submitted()

    data: [
        MouseArea { anchors.fill: parent; onClicked: root.page.resignAll() },
        Column { id: column; x: 15; y: 20; spacing: 10 },
        TextButton {
            id: button
            objectName: "submitButton"
            x: 15; y: column.y + column.height + 20; width: root.rowWidth
            filled: true
            enabled: !root.page.isBusy
            onClicked: root.submitted()
            LoadingAnimateView { x: 15; y: 12; width: 20; height: 20; visible: root.page.isBusy; running: visible; color: "white" }
        }
    ]
}
