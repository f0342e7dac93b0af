pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.PhotoLibraryViewController view

    GridView {
        id: grid
        anchors { fill: parent; margins: 1 }
        visible: !square.visible
        clip: true
        cellWidth: Math.floor(width / 4)
        cellHeight: cellWidth
        model: root.view.photos
        delegate: T.AbstractButton {
            id: photo
            required property var row
            width: grid.cellWidth; height: grid.cellHeight
            onClicked: root.view.pick(row.url)
            Rectangle { anchors { fill: parent; margins: 1 } color: App.Colors.line }
            Image {
                anchors { fill: parent; margins: 1 }
                source: photo.row.url ?? ""
                sourceSize { width: grid.cellWidth; height: grid.cellHeight }
                asynchronous: true
                autoTransform: true
                fillMode: Image.PreserveAspectCrop
                opacity: photo.pressed ? 0.6 : 1
            }
        }
    }
    ListWheel { flickable: grid }
    NoDataView {
        anchors { fill: parent; bottomMargin: 100 }
        visible: root.view.emptyFolder !== ""
        image: "no-page-icon"
        tips: root.view.emptyFolder + "\n里没有图片，也可以把图片拖到这里"
    }
    PhotoSquare {
        id: square
        anchors.fill: parent
        visible: root.view.picture !== ""
        source: root.view.picture
        onCancelled: root.view.back()
        onChosen: (part) => root.view.choose(part)
    }
    DropArea { anchors.fill: parent; onDropped: (drop) => { if (drop.hasUrls) root.view.pick(drop.urls[0]) } }
}
