pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.VODPlayer as App

EpisodeRow {
    id: root
    required property App.AnthologyVPCell view
    row: view
    itemHeight: 182
    delegate: VPCollectionViewCell {
        isPlaying: index === root?.view.selectedIndex
        onClicked: root.view.didSelectItem(index)
    }
}
