pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.LivingPlayer as App

// As high as it says: `implicitHeight`.
Rectangle {
    id: root
    required property App.LivePlayerTitleView view
    readonly property int titleHeight: 45
    property real unfolded: view.isUnfolded ? 1 : 0
    Behavior on unfolded { NumberAnimation { duration: 300; easing.type: Easing.InOutQuad } }
    implicitHeight: titleHeight + (160 - titleHeight) * unfolded
    color: App.Colors.ink
    clip: true
    MouseArea { anchors.fill: parent }                  // unfolded, it covers the comments

    component TitleButton: VerticalCenterButton {
        id: button
        required property App.LiveTitleButton view
        objectName: "titleButton " + text
        visible: view !== null
        width: Math.min(Math.max(25, word.advanceWidth), root.width / 4) + 18; height: root.titleHeight
        topGap: 6; midGap: 4
        imgWidth: 25; imgHeight: 17
        imageUrl: view ? view.picture : ""
        text: view ? view.title : ""
        color: App.Colors.grey
        font.pixelSize: 11
        onClicked: view.clicked()
        TextMetrics { id: word; text: button.text; font: button.font }
    }

    Item {
        width: parent.width; height: root.titleHeight
        opacity: 1 - root.unfolded
        visible: opacity > 0
        Icon { x: 13; anchors.verticalCenter: parent.verticalCenter; name: "livevideo-icon" }
        App.Face {
            anchors { fill: parent; leftMargin: 46; rightMargin: buttons.width + 10 }
            of: root.view.titleLabel
        }
        Row {
            id: buttons
            anchors { right: parent.right; rightMargin: 6 }
            layoutDirection: Qt.RightToLeft
            TitleButton { view: root.view.cameraBtn; image: "Barrage-interaction-view" }
            Repeater { model: root.view.activityButtons; TitleButton {} }
        }
    }
    Item {
        width: parent.width; height: 160
        opacity: root.unfolded
        visible: opacity > 0
        Text { x: 10; height: root.titleHeight; verticalAlignment: Text.AlignVCenter; text: "选择机位"; color: "white"; font.pixelSize: 14 }
        IconButton {
            objectName: "cameraDismissButton"
            x: parent.width - 45
            width: 40; height: root.titleHeight
            iconSize: 16
            name: "infoclose-play-icon"
            onClicked: root.view.dismissCameraChoiceView()
        }
        App.Face { anchors { fill: parent; topMargin: root.titleHeight } of: root.view.cameraSeclectionView }
    }
}
