import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.DoubleVerticalCell view
    Repeater {
        model: 2
        TemplateCellItemView {
            required property int index
            x: 8 + index * (width + 8); y: 8
            width: (root.width - 24) / 2; height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
