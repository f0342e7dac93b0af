import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Rectangle {
    id: root
    required property App.SearchErrorResultView view
    color: "#f4f5f9"
    Icon { anchors { centerIn: parent; verticalCenterOffset: -32 } width: 116; height: 120; name: "search-noresult" }
    Text { anchors.horizontalCenter: parent.horizontalCenter; y: parent.height / 2 + 30; text: "搜索出问题啦,点我重试吧"; font.pixelSize: 14 }
    TapArea { objectName: "searchRetry"; onClicked: root.view.tapGestureAction() }
}
