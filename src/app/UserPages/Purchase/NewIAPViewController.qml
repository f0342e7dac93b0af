import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.NewIAPViewController view
    color: App.Colors.page
    App.Face { anchors.fill: parent; of: root.view.webView }
}
