import QtQuick
import Zoderi.Looks
import Zoderi.AnchorLivingPlayer as App

Item {
    id: root
    required property App.AnchorBarrageLargeView view

    App.Face {
        id: column
        property real grown: root.view.isShowBarrageView ? 1 : 0
        Behavior on grown { NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
        x: 10; y: root.view.isControlHide ? 2 : 50      // clear of the back button
        width: parent.width / 3; height: parent.height - 48 - y
        visible: grown > 0
        transform: Scale { origin.y: column.height; yScale: column.grown }
        of: root.view.barrageView
    }
    IconButton {
        objectName: "barrageBtn"
        y: parent.height - 57; width: 64; height: 64
        name: root.view.isShowBarrageView ? "anchor-barrage-on" : "anchor-barrage-off"
        iconSize: 32
        onClicked: root.view.barrageAction()
    }
    ViewerBadge {
        objectName: "viewerBadge"
        anchors.horizontalCenter: parent.horizontalCenter
        y: root.view.isControlHide ? 15 : 25
        text: root.view.onLineLabel
        Behavior on y { NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
    }
    App.Face { x: parent.width - 84; y: parent.height - 233; width: 74; height: 240; of: root.view.voteView }
    App.Face { x: parent.width - 87; y: 40; width: 64; height: 79; of: root.view.starInfoView }

    Item { id: votes; objectName: "flyingVotes" }
    Component { id: vote; FlyingVote {} }
    Connections {
        target: root.view
        function onAddHeartWithImgName(name) { vote.createObject(votes, {name: name, room: Qt.size(root.width, root.height)}) }
    }
}
