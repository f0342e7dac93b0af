pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.AnchorLivingPlayer as App
import Zoderi.BarrageViews as App

Item {
    id: root
    required property App.AnchorBarrageTableView view
    clip: true

    Column {
        anchors.bottom: parent.bottom
        Repeater {
            model: root.view.rowList
            Item {                                      // as it grows it pushes the older ones up
                id: row
                required property App.AnchorBarrageView view
                property real grown: 0
                width: Math.min(Math.ceil(words.advanceWidth) + 53, root.width)
                height: face.height * grown

                TextMetrics { id: words; text: row.view?.messageLabel ?? ""; font.pixelSize: 14 }
                App.Face {
                    id: face
                    anchors.bottom: parent.bottom
                    width: parent.width; height: item ? item.implicitHeight : 0
                    of: row.view
                    scale: row.grown
                    transformOrigin: Item.BottomLeft
                }
                SequentialAnimation {
                    running: true
                    NumberAnimation { target: row; property: "grown"; to: 1; duration: 600; easing.type: Easing.InOutQuad }
                    PauseAnimation { duration: 1000 }
                    NumberAnimation { target: row; property: "opacity"; to: 0; duration: 8000 }
                }
            }
        }
    }
}
