pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.FourSectionCell view
    Repeater {
        model: 4
        SectionCellItemView {
            required property int index
            x: Math.round(8 + index * (root.width - 8) / 4); y: 8
            width: Math.floor((root.width - 40) / 4); height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
