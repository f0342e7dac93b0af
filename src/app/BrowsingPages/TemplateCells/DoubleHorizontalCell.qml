pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.DoubleHorizontalCell view
    Repeater {
        model: 2
        TemplateCellItemView {
            required property int index
            x: index === 0 ? 8 : root.width - 8 - width; y: 8
            width: Math.floor((root.width - 24) / 2); height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
