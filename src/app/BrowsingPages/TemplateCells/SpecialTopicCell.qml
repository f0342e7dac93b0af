import QtQuick
import Zoderi.Looks
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.SpecialTopicCell view

    WebImage { anchors.fill: parent; url: root.view.pic }
    PictureShade { height: 90; visible: root.view.name !== "" }
    VerticalAlignmentLabel {
        anchors { fill: parent; leftMargin: 12; rightMargin: 12; bottomMargin: 12 }
        verticalAlignment: Text.AlignBottom
        maximumLineCount: 2
        text: root.view.name
        color: "white"
        font.pixelSize: 15
        lineHeight: 1.15
    }
    ButtonMask { radius: 0; text: root.view.name; onClicked: root.view.onButtonClick(0) }
}
