import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

// A poster with its words, and the button that plays it. Below 165 points there is room for more buttons.
SearchRow {
    id: root
    required property App.SearchResultCell view
    property bool showsSeriesCount: false
    cell: view

    WebImage {
        id: poster
        x: 10; y: 12; width: 100; height: 141
        radius: 3
        url: root.view.iconImageView
        CornerMark { anchors.right: parent.right; url: root.view.vipIconImage }
        TagBadge { anchors.bottom: parent.bottom; maximumWidth: 100; text: root.showsSeriesCount ? root.view.seriesCountLabel : "" }
    }
    Column {
        anchors { left: poster.right; right: parent.right; top: poster.top; leftMargin: 12; rightMargin: 10 }
        spacing: 4
        SearchLine { width: parent.width; text: root.view.nameLabel; color: App.Colors.ink; font.pixelSize: 16; bottomPadding: 4 }
        SearchLine { width: parent.width; text: root.view.descLabel }
        SearchLine { width: parent.width; text: root.view.deirectorLabel }
        SearchLine { width: parent.width; text: root.view.totalPlayCountLabel }
    }
    TextButton {
        id: play
        objectName: "searchPlay"
        anchors { left: poster.right; bottom: poster.bottom; leftMargin: 12 }
        width: 96; height: 30
        filled: true
        font.pixelSize: 14
        text: "立即播放"
        visible: root.view.isPlayable
        onClicked: root.view.playVideo()
    }
    Icon { anchors { left: play.right; leftMargin: 12; verticalCenter: play.verticalCenter } name: root.view.sourceLogoImage }
}
