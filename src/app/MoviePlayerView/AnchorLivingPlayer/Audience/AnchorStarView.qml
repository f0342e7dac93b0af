import QtQuick
import Zoderi.Looks
import Zoderi.AnchorLivingPlayer as App

Item {
    id: root
    required property App.AnchorStarView view

    Icon { width: 64; height: 44; name: "star-rank-" + root.view.rankImg }
    Text {
        x: 4; y: 1; width: 16; height: 16
        text: root.view.rankLabel
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        color: "white"
        font.pixelSize: 12
    }
    WebImage { x: 22; y: 2; width: 40; height: 40; radius: 20; url: root.view.iconImg; placeholder: "barrageDefault" }
    Rectangle {                                         // grey words stay readable on a bright picture
        x: 14; y: 47; width: 56; height: 32
        radius: 6
        color: "#66000000"
    }
    Text {
        x: 16; y: 50; width: 52; height: 14
        text: root.view.nameLabel
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        elide: Text.ElideRight
        color: "#cccccc"
        font.pixelSize: 12
    }
    Row {
        x: 42 - width / 2; y: 67
        spacing: 1
        Icon { width: 9; height: 9; name: "coin-small-hengping" }
        Text { height: 9; text: root.view.votesLabel; verticalAlignment: Text.AlignVCenter; color: "#cccccc"; font.pixelSize: 9 }
    }

    Item { id: bursts; objectName: "bursts"; x: 42; y: 19 }
    Component { id: burst; VoteBurst {} }
    Connections {
        target: root.view
        function onAddEmitterAnimationWithImg(name) { burst.createObject(bursts, {name: name}) }
    }
}
