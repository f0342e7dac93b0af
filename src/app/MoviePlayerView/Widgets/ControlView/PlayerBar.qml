import QtQuick
import Zoderi.PlayerWidgets as App

// A bar at the upper or lower edge of the picture. It slides, fades or is simply gone, as the controls say.
Item {
    id: root
    required property App.BaseControlView controls
    required property bool hidden
    property bool atTop: false
    property bool fades: false
    property int duration: 200
    readonly property bool slides: controls.hideStyle === App.BaseControlView.Slide

    property real standing: hidden ? 0 : 1
    Behavior on standing {
        enabled: root.slides || (root.fades && root.controls.hideStyle === App.BaseControlView.Fade)
        NumberAnimation { duration: root.duration; easing.type: Easing.OutQuad }
    }
    readonly property real out: slides ? (1 - standing) * height : 0

    width: parent.width
    y: atTop ? -out : parent.height - height + out
    opacity: slides ? 1 : standing
    visible: standing > 0

    Rectangle {                                         // words stay readable on a bright picture
        width: parent.width; height: parent.height + 16
        y: root.atTop ? 0 : -16
        gradient: Gradient {
            GradientStop { position: 0; color: root.atTop ? "#a0000000" : "transparent" }
            GradientStop { position: 1; color: root.atTop ? "transparent" : "#a0000000" }
        }
    }
    MouseArea { anchors.fill: parent }                  // beside a button is not on the picture
}
