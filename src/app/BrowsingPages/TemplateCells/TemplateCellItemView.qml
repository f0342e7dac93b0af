import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

// A white card: the picture, and its texts below; without a caption the picture alone, with its name on it.
Rectangle {
    id: root
    required property App.TemplateCellItemView view
    property real captionHeight: 46
    property real textWidth: width - 16
    readonly property bool isNameOnPicture: captionHeight === 0
    visible: !view.isHidden
    radius: 3
    color: "white"

    WebImage {
        id: pic
        width: parent.width; height: parent.height - root.captionHeight
        url: root.view.pic
        radius: root.radius
        isFlatBelow: !root.isNameOnPicture
    }
    PictureShade { height: 56; radius: 3; visible: root.isNameOnPicture && root.view.name !== "" }
    CornerMark { anchors { top: pic.top; right: pic.right } url: root.view.icon }
    TagBadge { anchors { left: pic.left; bottom: pic.bottom } maximumWidth: pic.width; text: root.view.tagLabel }
    Text {
        id: name
        x: root.isNameOnPicture ? 0 : 8; width: root.textWidth
        y: pic.height + (root.isNameOnPicture ? -8 - height : root.captionHeight > 40 ? 4 : (root.captionHeight - height) / 2)
        text: root.view.name
        elide: Text.ElideRight
        color: root.isNameOnPicture ? "white" : App.Colors.ink
        font.pixelSize: 14
    }
    Text {
        anchors { left: name.left; right: name.right; bottom: parent.bottom; bottomMargin: 4 }
        text: root.view.desc
        elide: Text.ElideRight
        color: App.Colors.grey
        font.pixelSize: 12
    }
    ButtonMask { text: root.view.name; onClicked: root.view.click() }
}
