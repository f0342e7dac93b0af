pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App

Rectangle {
    id: root
    required property App.PhoneFilterViewController view
    color: "#efefef"

    MouseArea { anchors.fill: parent; onClicked: {} }   // the posters pass below
    Repeater {
        model: root.view.cells
        App.Face {
            required property int index
            required property App.FilterCell view
            y: index * height
            width: root.width; height: view ? view.height : 0
            of: view
            enabled: (root.parent?.y ?? 0) + y + height > 0   // the Tab key passes by what is folded away
        }
    }
    App.Face {
        y: root.view.tableHeight
        width: parent.width; height: root.view.footerView.height
        of: root.view.footerView
    }
}
