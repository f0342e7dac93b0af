pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.LivingPlayer as App
import Zoderi.Looks

ListView {
    id: root
    required property App.LiveCameraSeclectionView view
    orientation: ListView.Horizontal
    leftMargin: 10; rightMargin: 10
    spacing: 15
    model: view.cells
    delegate: App.Face {
        required property QtObject view
        of: view
        width: 110; height: root.height - 5
    }
    ListWheel { id: wheel; flickable: root; across: true }
    Rectangle {
        parent: root
        x: root.visibleArea.xPosition * root.width; y: root.height - 5
        width: root.visibleArea.widthRatio * root.width; height: 2
        radius: 1
        opacity: wheel.isMoved && root.visibleArea.widthRatio < 1 ? 0.6 : 0
        Behavior on opacity { NumberAnimation { duration: 200 } }
    }
}
