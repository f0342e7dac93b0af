pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

RecordEditorFrame {
    id: root
    required property App.EditFavoriteViewController view
    editor: view
    emptyImage: "no-collection-icon"
    emptyTips: "还没有收藏的视频"
    delegate: FavoritesCell {
        id: cell
        required property int index
        width: root.width
        inset: root.view.isEditing ? 88 : 50
        Behavior on inset { NumberAnimation { duration: 300 } }
        onClicked: root.view.didSelectRow(index)
        SelectMark { isSelected: cell.row.isSelected === true }
    }
}
