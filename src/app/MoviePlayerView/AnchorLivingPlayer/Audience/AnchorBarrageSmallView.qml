import QtQuick
import Zoderi.Looks
import Zoderi.AnchorLivingPlayer as App

Item {
    id: root
    required property App.AnchorBarrageSmallView view

    ViewerBadge {
        objectName: "viewerBadge"
        anchors.horizontalCenter: parent.horizontalCenter
        y: root.view.isControlHide ? 5 : 15
        text: root.view.onLineLabel
        Behavior on y { NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
    }
    App.Face { x: -10; y: parent.height - 230; width: 74; height: 240; of: root.view.voteView }
}
