pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.DoubleVerticalNoBottomCell view
    Repeater {
        model: 2
        PosterItemView {
            required property int index
            x: index === 0 ? 8 : root.width - 8 - width; y: 8
            width: Math.floor((root.width - 24) / 2); height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
