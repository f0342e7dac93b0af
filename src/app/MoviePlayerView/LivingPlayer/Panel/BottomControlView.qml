import QtQuick
import Zoderi.Looks
import Zoderi.LivingPlayer as App

Rectangle {
    id: root
    required property App.BottomControlView view
    color: "#ecedf1"
    clip: true

    MouseArea { anchors.fill: parent }
    Item {
        anchors { fill: parent; topMargin: root.view.topView.isUnfolded ? title.height : 0 }     // there a drag scrolls the cameras
        PageDragHandler { pageDrag: root.view.pageDrag }
    }
    App.Face { anchors { fill: parent; topMargin: 45; bottomMargin: 50 } of: root.view.barrageScrollView }
    App.Face { id: title; width: parent.width; height: item ? item.implicitHeight : 0; of: root.view.topView }
    App.Face { anchors.fill: parent; of: root.view.inputView }
}
