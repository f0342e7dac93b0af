pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.VODPlayer as App

EpisodeRow {
    id: root
    required property App.AnthologyTVCell view
    row: view
    itemHeight: 44
    delegate: TVCollectionViewCell {
        isPlaying: index === root?.view.selectedIndex
        onClicked: root.view.didSelectItem(index)
    }
}
