import QtQuick
import Zoderi.TVPlayer as App

Rectangle {
    id: root
    required property App.TVPlayerViewController view
    color: "black"
    App.Face { anchors.fill: parent; of: root.view.picture }
}
