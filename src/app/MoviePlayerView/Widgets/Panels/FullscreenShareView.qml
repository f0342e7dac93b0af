import QtQuick
import Zoderi.Looks
import Zoderi.PlayerWidgets as App

SlideSheet {
    id: root
    required property App.FullscreenShareView view
    readonly property real margin: width / 480 * 30
    sheet: view
    Text {
        id: title
        x: root.margin
        anchors.verticalCenter: parent.verticalCenter
        text: "你想分享到..."
        color: "white"
        font.pixelSize: 18
    }
    ShareTargets {
        anchors { fill: parent; leftMargin: title.x + title.width + 5; rightMargin: root.margin + 2 }
        spacing: 2
        isWhite: true
        onTapped: target => root.view.onButtonClicked(target)
    }
}
