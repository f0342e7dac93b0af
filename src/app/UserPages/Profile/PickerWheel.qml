pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Controls.Basic
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A wheel that tells where the viewer has left it, and then stands where `row` says.
Tumbler {
    id: root
    property int row
    property int usableRows: count                      // those behind are grey
    property bool isOpen: true                          // a closed one doesn't turn on
    property bool isReady: false
    property int turned                                 // by less than a row: a touchpad's steps are small
    signal chosen(int row)
    height: 200
    visibleItemCount: 5
    wrap: false

    function settle() {
        if (!isReady || moving || currentIndex === row)
            return
        chosen(currentIndex)
        currentIndex = row
    }
    Component.onCompleted: { currentIndex = row; isReady = true }
    onRowChanged: currentIndex = row
    onIsOpenChanged: if (isReady && !isOpen) { positionViewAtIndex(currentIndex, Tumbler.Center); settle() }
    onMovingChanged: settled.restart()
    onCurrentIndexChanged: settled.restart()
    Timer { id: settled; interval: 0; onTriggered: root.settle() }

    delegate: Text {
        id: label
        required property var modelData
        required property int index
        text: modelData
        color: App.Colors.ink
        opacity: index >= root.usableRows ? 0.15 : 1 - Math.min(0.8, Math.abs(Tumbler.displacement) * 0.38)
        font.pixelSize: 18
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
        MouseArea {
            anchors.fill: parent
            onClicked: root.chosen(label.index)
            onWheel: (wheel) => {
                root.turned += wheel.angleDelta.y
                const rows = Math.trunc(root.turned / 120)
                root.turned -= rows * 120
                if (rows !== 0)
                    root.chosen(Math.max(0, Math.min(root.count - 1, root.row - rows)))
            }
        }
    }
}
