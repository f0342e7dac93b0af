pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.VODPlayer as App

EpisodeRow {
    id: root
    required property App.AnthologyHPCell view
    row: view
    itemHeight: 116
    delegate: HPCollectionViewCell {
        isPlaying: index === root?.view.selectedIndex
        onClicked: root.view.didSelectItem(index)
    }
}
