import QtQuick
import Zoderi.WebPages as App

Item {
    id: root
    required property App.SettingsWebViewController view
    App.Face { anchors.fill: parent; of: root.view.webViewController }
}
