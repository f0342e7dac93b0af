pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.FourImageCell view
    Repeater {
        model: 4
        ImageCellItemView {
            required property int index
            // Tiles as on a screen 320 points wide; what is wider goes between them.
            x: Math.round(4 + index * (78 + (root.width - 320) / 3)); y: 8
            width: 78; height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
