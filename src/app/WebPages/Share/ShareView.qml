import QtQuick
import Zoderi.Looks
import Zoderi.WebPages as App

BottomSheet {
    id: root
    readonly property App.ShareView strip: view
    dim: 0.25
    dimColor: "#333333"
    sheetWidth: strip.isVer ? width : 350
    sheetHeight: 110

    Text {
        x: (parent.width - width) / 2; y: 22 - height / 2
        text: "你想分享到..."
        color: App.Colors.ink
        font.pixelSize: 12
    }
    ShareTargets {
        y: 35; width: parent.width; height: 70
        onTapped: target => root.strip.clickShareButton(target)
    }
}
