import QtQuick
import Zoderi.Looks
import Zoderi.MainView as App

Rectangle {
    id: root
    required property App.PlaceholderViewController view

    NoDataView {
        anchors.fill: parent
        image: "no-page-icon"
        tips: root.view.detail === "" ? "这一页还没有内容" : root.view.detail
    }
}
