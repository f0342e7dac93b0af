pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks

SearchResultCell {
    id: root
    showsSeriesCount: true
    Row {
        id: episodes
        readonly property real each: (root.width - 20 - 5 * spacing) / 6
        x: 10; y: 164
        spacing: 6
        visible: root.view.videoButtons.length > 0
        Repeater {
            model: root.view.videoButtons
            SearchVideoButton {
                id: episode
                required property int index
                required property var modelData
                objectName: "searchEpisode " + text
                width: episodes.each
                text: modelData.name
                onClicked: root.view.buttonAction(index)
                CornerMark { anchors.right: parent.right; width: 22; height: 11; url: episode.modelData.icon }
            }
        }
        SearchVideoButton { objectName: "searchAll"; width: episodes.each; text: "全部"; leftPadding: 0; rightPadding: 0; onClicked: root.view.allButtonAction() }
    }
}
