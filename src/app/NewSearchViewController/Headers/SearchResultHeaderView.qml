import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Column {
    id: root
    required property App.SearchResultHeaderView view
    Row {
        x: 10
        visible: root.view.correction !== ""
        SearchLine {
            id: correction
            width: Math.min(implicitWidth, root.width - 20 - Math.min(original.implicitWidth, 100)); height: 45
            text: root.view.correction
            color: "#666666"
            elide: Text.ElideMiddle
            verticalAlignment: Text.AlignVCenter
        }
        SearchLine {
            id: original
            width: Math.min(implicitWidth, root.width - 20 - correction.width); height: 45
            text: root.view.orignValue
            color: "red"
            font.underline: true
            verticalAlignment: Text.AlignVCenter
            TapArea { objectName: "searchOriginal"; onClicked: root.view.orignButtonAction() }
        }
    }
    App.Face { width: parent.width; height: 120; of: root.view.starInfoView; visible: of !== null }
    App.Face { width: parent.width; height: 225; of: root.view.starVideosView; visible: of !== null }
}
