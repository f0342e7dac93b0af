import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.VODPlayer as App

Rectangle {
    id: root
    required property App.AnthologyDetailCell view
    implicitHeight: view.isExpanded ? Math.ceil(descLabel.implicitHeight) + 96 : 93
    color: "white"
    clip: true
    Behavior on implicitHeight { NumberAnimation { duration: 200; easing.type: Easing.OutCubic } }

    T.AbstractButton {
        id: head
        objectName: "expandButton"
        width: parent.width; height: 48
        text: root.view.title
        enabled: root.view.descLabel !== ""
        onClicked: root.view.expand()
        background: Rectangle { color: head.pressed ? "#0f000000" : "transparent" }
        Text {
            id: title
            anchors { left: parent.left; right: arrow.left; leftMargin: 10; rightMargin: 10 }
            y: playCount.text === "" ? 14 : 7
            text: root.view.title
            elide: Text.ElideRight
            color: App.Colors.ink
            font.pixelSize: 16
        }
        Text {
            id: playCount
            anchors.left: title.left
            y: 29
            text: root.view.playCount
            color: App.Colors.grey
            font.pixelSize: 11
        }
        Icon {
            id: arrow
            anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
            width: 18; height: 18
            visible: head.enabled
            name: "expand-icon"
            rotation: root.view.isExpanded ? 180 : 0
            Behavior on rotation { NumberAnimation { duration: 200 } }
        }
    }
    Text {
        id: descLabel
        x: 10; y: head.height
        width: parent.width - 20
        text: root.view.descLabel
        wrapMode: Text.Wrap
        color: App.Colors.grey
        font.pixelSize: 14
        opacity: root.view.isExpanded ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: 200 } }
    }
    Rectangle {
        id: bottomView
        anchors.bottom: parent.bottom
        width: parent.width; height: 45
        Rectangle { width: parent.width; height: 1; color: App.Colors.line }
        Row {
            x: 2
            anchors.verticalCenter: parent.verticalCenter
            App.Face { objectName: "likeButton"; width: 84; height: 44; of: root.view.likeButton }
            App.Face { objectName: "unlikeButton"; width: 84; height: 44; of: root.view.unlikeButton }
        }
        Row {
            anchors { right: parent.right; rightMargin: 2; verticalCenter: parent.verticalCenter }
            App.Face { objectName: "storeButton"; width: 44; height: 44; of: root.view.storeButton }
            IconButton {
                objectName: "downloadButton"
                name: root.view.isDownloadable ? "down-icon-nor" : "down-icon-none"
                onClicked: root.view.downloadButton()
            }
            IconButton {
                objectName: "shareButton"
                name: "share-icon-nor"
                onClicked: root.view.share()
            }
        }
    }
}
