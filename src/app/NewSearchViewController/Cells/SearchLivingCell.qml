import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

SearchRow {
    id: root
    required property App.SearchLivingCell view
    cell: view
    WebImage {
        x: 10; y: 10; width: parent.width - 20; height: 180
        radius: 3
        url: root.view.iconImageView
        CornerMark { anchors.right: parent.right; url: root.view.vipIconImage }
        Icon { anchors.centerIn: parent; width: 48; height: 48; name: "play-butt" }
        ButtonMask { objectName: "searchPlay"; onClicked: root.view.playVideo() }
    }
    SearchLine { x: 10; y: 196; width: parent.width - 20; text: root.view.nameLabel; color: App.Colors.ink; font.pixelSize: 16 }
    SearchLine { x: 10; y: 223; width: parent.width - 20; text: root.view.deirectorLabel }
}
