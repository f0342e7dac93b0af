import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Item {
    id: root
    required property App.SearchNoResultHeaderView view
    Icon { anchors.horizontalCenter: parent.horizontalCenter; y: 30; width: 116; height: 120; name: "search-noresult" }
    Text {
        x: 10; y: 166; width: parent.width - 20; height: 14
        text: root.view.message
        font.pixelSize: 14
        elide: Text.ElideMiddle
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    Rectangle {
        y: 223; width: parent.width; height: 30
        Rectangle { x: 8; y: 8; width: 3; height: 14; radius: 1; color: App.Colors.accent }
        Text { x: 18; height: 30; text: "猜你喜欢"; color: "#999999"; font.pixelSize: 14; verticalAlignment: Text.AlignVCenter }
    }
}
