pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.LoginView as App

Item {
    id: root
    required property App.LoginViewController view
    property point currentOrigin
    Keys.onReturnPressed: closeError()
    Keys.onEnterPressed: closeError()
    function closeError() {
        if (view.loginErrorView)
            view.goBack()
    }

    // How far a spring has come after that part of its second: damping 0.6, initial velocity 0.5.
    function spring(time: real): real {
        const decay = 0.6 * 11.5, frequency = 0.8 * 11.5
        return time >= 1 ? 1
            : 1 - Math.exp(-decay * time) * (Math.cos(frequency * time) + (decay - 0.5) / frequency * Math.sin(frequency * time))
    }

    Rectangle {
        anchors.fill: parent
        color: "black"
        opacity: 0
        Component.onCompleted: opacity = Qt.binding(() => root.view.isLeaving ? 0 : 0.65)
        Behavior on opacity { NumberAnimation { duration: root.view.isLeaving ? 250 : 500; easing.type: Easing.InOutQuad } }
    }
    MouseArea { anchors.fill: parent; onClicked: root.view.touchesEnded(); onWheel: {} }

    Repeater {
        model: root.view.panels
        App.Face {
            id: panel
            required property App.LoginBaseView view
            readonly property bool isLeaving: view !== null && view.isLeaving
            readonly property real middle: Math.round((root.height - height) / 2)
            readonly property real lowest: root.height - root.view.keyboardHeight - height - 30
            property real lift: root.view.keyboardHeight >= 180 && middle > lowest ? middle - Math.max(20, lowest) : 0
            property real time: 0
            property real fallen: isLeaving ? 1 : 0
            readonly property real arrived: root.spring(time)
            readonly property real upright: -height + (middle - lift + height) * arrived

            of: view
            width: item ? item.implicitWidth : 0
            height: item ? item.implicitHeight : 0
            x: Math.round((root.width - width) / 2) * arrived + (root.view.isLeaving ? 0 : 3 * fallen)
            y: upright + (root.height - upright) * fallen
            rotation: -9.1189 * (1 - arrived)
            visible: view !== null && !view.isHidden
            Component.onCompleted: time = 1
            Behavior on time { NumberAnimation { duration: 1000 } }
            Behavior on lift { NumberAnimation { duration: 200; easing.type: Easing.InOutQuad } }
            Behavior on fallen { NumberAnimation { duration: 250; easing.type: Easing.InQuad } }
            Binding { when: !panel.isLeaving && panel.visible; restoreMode: Binding.RestoreNone; target: root; property: "currentOrigin"; value: Qt.point(panel.x, panel.y) }
        }
    }
    App.Face {
        id: error
        property real centred: 1
        property real fallen: root.view.isLeaving ? 1 : 0
        of: root.view.loginErrorView
        width: item ? item.implicitWidth : 0
        height: item ? item.implicitHeight : 0
        x: root.currentOrigin.x + (Math.round((root.width - width) / 2) - root.currentOrigin.x) * centred
        y: root.currentOrigin.y + (Math.round((root.height - height) / 2) - root.currentOrigin.y) * centred + root.height * fallen
        onOfChanged: {
            if (!of)
                return centring.stop()
            centring.restart()
            item.forceActiveFocus()
        }
        NumberAnimation { id: centring; target: error; property: "centred"; from: 0; to: 1; duration: 500; easing.type: Easing.InOutQuad }
        Behavior on fallen { NumberAnimation { duration: 250; easing.type: Easing.InQuad } }
    }
    MouseArea { anchors.fill: parent; enabled: root.view.isLeaving }
}
