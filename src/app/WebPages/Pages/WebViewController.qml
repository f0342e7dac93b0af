import QtQuick
import Zoderi.Looks
import Zoderi.WebPages as App

Rectangle {
    id: root
    required property App.WebViewController view
    color: App.Colors.page
    App.Face { anchors.fill: parent; of: root.view.webView }
}
