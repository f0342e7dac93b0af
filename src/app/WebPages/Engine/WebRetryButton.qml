import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// Lies on a web view whose page didn't come, maybe over the one before.
IconButton {
    id: root
    objectName: "retryButton"
    width: 190; height: 190
    name: "no-connect-icon"
    iconSize: 110
    under: true
    text: "加载失败，点击重试"
    color: App.Colors.faint
    font.pixelSize: 15
    background: Rectangle {
        color: App.Colors.page
        radius: 12
        border { width: root.visualFocus ? 1 : 0; color: App.Colors.accent }
    }
}
