pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.MoviePlayerView as App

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
