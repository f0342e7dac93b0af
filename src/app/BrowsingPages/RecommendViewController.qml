import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Rectangle {
    id: root
    required property App.RecommendViewController view
    color: App.Colors.page
    SlideSwitchView { anchors.fill: parent; view: root.view.slideSwitchView }
}
