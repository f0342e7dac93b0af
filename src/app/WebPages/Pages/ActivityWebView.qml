import QtQuick
import Zoderi.Looks
import Zoderi.WebPages as App

Item {
    id: root
    required property App.ActivityWebView view
    readonly property real webviewOriginY: Math.ceil(Math.min(width, height) * 0.5625)

    BottomSheet {
        anchors.fill: parent
        view: root.view
        dim: 0.5
        sheetHeight: root.height - root.webviewOriginY
        App.Face { objectName: "activityPage"; anchors.fill: parent; of: root.view.webView }
    }
}
