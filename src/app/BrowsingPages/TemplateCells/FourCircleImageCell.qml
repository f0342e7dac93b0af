import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.FourCircleImageCell view
    Repeater {
        model: 4
        CircleImageCellItemView {
            required property int index
            x: index * width; y: 8
            width: root.width / 4; height: root.height - 8
            view: root.view.tile(index)
        }
    }
}
