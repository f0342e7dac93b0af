import QtQuick
import Zoderi.Looks
import Zoderi.PlayerWidgets as App

SlideSheet {
    id: root
    required property App.FullscreenInteractiveWebview view
    sheet: view
    panelWidth: 250
    panelHeight: height
    App.Face { anchors.fill: parent; of: root.view.webview }
}
