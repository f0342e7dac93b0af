import QtQuick
import Zoderi.Looks
import Zoderi.AnchorLivingPlayer as App

Item {
    id: root
    required property App.AnchorVoteAnimationView view
    visible: !view.isHidden

    Item { id: hearts; objectName: "hearts"; anchors.fill: parent }
    Component { id: heart; FloatingHeart {} }
    Connections {
        target: root.view
        function onFloatHeart(name) { heart.createObject(hearts, {name: name, room: Qt.size(root.width, root.height)}) }
    }
    IconButton {
        objectName: "heartButton"
        y: parent.height - 64; width: 74; height: 64
        name: "coin-nor"; pressedName: "coin-pre"; iconSize: 32
        onClicked: root.view.addHeartAction()
        onDoubleClicked: root.view.addHeartAction()         // each tap is a vote
        Item {
            x: 41; y: 11; width: 27; height: 12
            visible: root.view.hasBadge
            Icon { anchors.fill: parent; name: "coin-nub" }
            Text {
                objectName: "votesNumLabel"
                anchors.centerIn: parent
                text: String(root.view.votesNum)
                color: "white"
                font.pixelSize: 9
            }
        }
    }
}
