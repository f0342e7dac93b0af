pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Rectangle {
    id: root
    required property App.SearchTopRankCell view
    ListView {
        anchors.fill: parent
        orientation: ListView.Horizontal
        keyNavigationEnabled: false
        leftMargin: 10; rightMargin: 10
        spacing: 6
        model: root.view.tiles
        delegate: SearchSuggestCollectionViewCell {
            required property int index
            required property var modelData
            width: 140; height: 198
            tile: modelData
            onClicked: root.view.jumpHandle(index)
        }
    }
}
