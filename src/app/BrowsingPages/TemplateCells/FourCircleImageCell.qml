pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.FourCircleImageCell view
    Repeater {
        model: 4
        CircleImageCellItemView {
            required property int index
            x: Math.round(index * root.width / 4); y: 8
            width: Math.floor(root.width / 4); height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
