import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.DoubleVerticalNoBottomCell view
    Repeater {
        model: 2
        PosterItemView {
            required property int index
            x: 8 + index * (width + 8); y: 8
            width: (root.width - 24) / 2; height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
