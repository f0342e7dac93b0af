import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TemplateSubViewController view
    TemplateTable { anchors.fill: parent; page: root.view; loadingOffset: -32; list.bottomMargin: 5 }
}
