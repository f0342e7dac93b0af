pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

// One tile, or two side by side.
Item {
    id: root
    required property App.TileCell view
    Repeater {
        model: root.view.count
        TemplateCellItemView {
            required property int index
            x: index === 0 ? 8 : root.width - 8 - width; y: 8
            width: root.view.count === 1 ? root.width - 16 : Math.floor((root.width - 24) / 2); height: root.height - 8
            view: root.view.tile(index)
            captionHeight: root.view.isNameOnPicture ? 0 : root.view.hasDesc ? 46 : 29
        }
    }
}
