import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

Item {
    id: root
    required property App.GuideView view
    opacity: view.isFading ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: 1000 } }

    Rectangle { anchors.fill: parent; color: "black"; opacity: 0.7 }
    Icon { objectName: "guanli"; name: "guanli"; x: root.width - 258; y: 35; width: 248; height: 104 }
    Icon { objectName: "wangpaitips"; name: "wangpaitips"; x: root.width / 2 - 162; y: root.height - 228; width: 324; height: 224 }
    MouseArea { anchors.fill: parent; onReleased: root.view.touchesEnded(); onWheel: {} }
}
