import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.MediaCell view
    TemplateCellItemView {
        id: left
        x: 8; y: 8
        width: Math.floor((root.width - 24) / 2); height: root.height - 8
        view: root.view.tile(0)
    }
    TemplateCellItemView { x: root.width - 8 - width; y: 8; width: left.width; height: left.height; view: root.view.tile(1) }
}
