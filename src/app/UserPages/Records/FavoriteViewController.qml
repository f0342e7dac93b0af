pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

RecordTable {
    id: root
    required property App.FavoriteViewController view
    model: view.rows
    isEmpty: view.isEmpty
    isLoadFailed: view.isLoadFailed
    onRetried: view.loadAgain()
    emptyImage: "no-collection-icon"
    emptyTips: "还没有收藏的视频"
    delegate: FavoritesCell {
        required property int index
        width: root.width
        onClicked: root.view.didSelectRow(index)
    }
}
