import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

// The whole row opens it, so that its tap is reported.
SearchRow {
    id: root
    required property App.SearchSmallVideoCell view
    cell: view
    WebImage {
        x: 10; y: 8; width: 118; height: 66
        radius: 3
        url: root.view.iconImageView
        TagBadge { anchors { right: parent.right; bottom: parent.bottom } maximumWidth: 118; text: root.view.videoTimeLabel }
    }
    SearchLine {
        x: 140; y: 8; width: parent.width - 150
        text: root.view.nameLabel
        color: App.Colors.ink
        font.pixelSize: 14
        wrapMode: Text.Wrap; maximumLineCount: 2
    }
    SearchLine { x: 140; y: 57; width: parent.width - 150; text: root.view.totalPlayCountLabel }
}
