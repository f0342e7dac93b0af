import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.FourSectionCell view
    Repeater {
        model: 4
        SectionCellItemView {
            required property int index
            x: 8 + index * (width + 8); y: 8
            width: (root.width - 40) / 4; height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
