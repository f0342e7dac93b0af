import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Item {
    id: root
    required property App.SearchNoSuggestHeaderView view
    Text { anchors.horizontalCenter: parent.horizontalCenter; y: 35; text: "暂无搜索建议"; color: "#666666"; font.pixelSize: 14 }
    Rectangle {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 85; width: 170; height: 29
        radius: 14
        color: App.Colors.accent
        Text { anchors.centerIn: parent; text: "查看全部搜索结果"; color: "white"; font.pixelSize: 14 }
        TapArea { objectName: "searchAllResults"; onClicked: root.view.searchAllButtonAction() }
    }
}
