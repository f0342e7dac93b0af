import QtQuick
import Zoderi.Unused as App

// As large as what it lies on; what is put into it stands in the part that turns.
Item {
    id: root
    required property App.RotateView view
    default property alias content: turned.data

    component Turning: NumberAnimation { duration: 300; easing.type: Easing.InOutQuad }
    Item {
        id: middle
        x: root.view.center.x; y: root.view.center.y
        rotation: root.view.angle * 180 / Math.PI
        scale: root.view.scale
        Behavior on x { enabled: root.view.isAnimated; Turning {} }
        Behavior on y { enabled: root.view.isAnimated; Turning {} }
        Behavior on rotation { enabled: root.view.isAnimated; Turning {} }
        Behavior on scale { enabled: root.view.isAnimated; Turning {} }
        Item {
            id: turned
            objectName: "turned"
            property real shiftX: root.view.translation.x
            property real shiftY: root.view.translation.y
            x: shiftX - width / 2; y: shiftY - height / 2
            width: root.view.bounds.width; height: root.view.bounds.height
            Behavior on shiftX { enabled: root.view.isAnimated; Turning {} }
            Behavior on shiftY { enabled: root.view.isAnimated; Turning {} }
            Behavior on width { enabled: root.view.isAnimated; Turning {} }
            Behavior on height { enabled: root.view.isAnimated; Turning {} }
        }
    }
}
