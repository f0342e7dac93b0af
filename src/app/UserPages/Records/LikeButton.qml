import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

IconButton {
    id: root
    required property App.LikeButton view
    readonly property bool isSwelling: swelling.running && view.isSelect
    name: isSwelling ? "" : view.isSelect ? "souchang-icon-pre" : "souchang-icon-nor"
    onClicked: view.click()

    Icon { id: overlay; anchors.centerIn: parent; name: "souchang-icon-pre"; visible: root.isSwelling }
    SequentialAnimation {
        id: swelling
        PropertyAction { target: overlay; property: "opacity"; value: 1 }
        NumberAnimation { target: overlay; property: "scale"; from: 1; to: 1.5; duration: 300; easing.type: Easing.InOutQuad }
        ParallelAnimation {
            NumberAnimation { target: overlay; property: "scale"; to: 1; duration: 300; easing.type: Easing.InOutQuad }
            NumberAnimation { target: overlay; property: "opacity"; to: 0; duration: 300; easing.type: Easing.InOutQuad }
        }
    }
    Connections {
        target: root.view
        function onSwell() { swelling.restart() }
    }
}
