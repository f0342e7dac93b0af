import QtQuick
import Zoderi.BrowsingPages as App
import Zoderi.Looks

// As large as its grid; the icon stands in it by its centre.
Item {
    id: root
    required property App.ChannelIconView view
    readonly property bool glides: !view.isDragged && !view.isPlaceholder

    component Gliding: NumberAnimation { duration: 500; easing.type: Easing.InOutQuad }
    Item {
        id: icon
        objectName: root.view.isPlaceholder || root.view.isAway ? "" : "channel " + root.view.name
        property real presence: root.view.isAway ? 0 : 1
        property real lift: root.view.isDragged ? 1.4 : 1
        property real swell: 1
        x: root.view.center.x - 25; y: root.view.center.y - 47
        width: 50; height: 94
        opacity: presence * (root.view.isPlaceholder ? 0.3 : 1)
        scale: (root.view.isPlaceholder ? 1 : 0.2 + 0.8 * presence) * lift * swell
        Behavior on x { enabled: root.glides; Gliding {} }
        Behavior on y { enabled: root.glides; Gliding {} }
        Behavior on presence { Gliding {} }
        Behavior on lift { NumberAnimation { duration: 400; easing.type: Easing.OutQuad } }

        WebImage { y: 10; width: 50; height: 50; radius: 25; url: root.view.picture; background: "#dfe1e5"; fades: false }
        Text {
            x: -20; y: 70; width: 90; height: 15
            text: root.view.name
            renderType: Text.QtRendering                // smooth when turned
            color: App.Colors.ink
            font.pixelSize: 14
            elide: Text.ElideRight
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
        Icon { x: 33; y: 43; width: 17; height: 17; name: "channellock-icon"; visible: root.view.hasLock }
        Item {
            x: -7; width: 29; height: 29
            scale: root.view.isEditing ? 1 : 0
            visible: scale > 0
            Behavior on scale { NumberAnimation { duration: 300 } }
            Icon { anchors.centerIn: parent; width: 18; height: 18; name: "channel-delete" }
        }
    }
    SequentialAnimation {
        running: root.view.isEditing && root.visible
        loops: Animation.Infinite
        onStopped: icon.rotation = 0
        NumberAnimation { target: icon; property: "rotation"; from: -2.25; to: 2.25; duration: 100 }
        NumberAnimation { target: icon; property: "rotation"; from: 2.25; to: -2.25; duration: 100 }
    }
    SequentialAnimation {
        id: pulse
        NumberAnimation { target: icon; property: "swell"; to: 1.2; duration: 400; easing.type: Easing.OutQuad }
        NumberAnimation { target: icon; property: "swell"; to: 1; duration: 400; easing.type: Easing.InQuad }
    }
    Connections {
        target: root.view
        function onPulse() { pulse.restart() }
    }
}
