pragma ComponentBehavior: Bound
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

    Grid {
        anchors { horizontalCenter: parent.horizontalCenter; top: parent.verticalCenter; topMargin: 120 }
        columns: 1
        spacing: 12
        horizontalItemAlignment: Grid.AlignHCenter
        Repeater {
            model: root.view.choices
            TextButton {
                required property int index
                required property string modelData
                text: modelData
                filled: index === 0
                onClicked: root.view.clickChoice(index)
            }
        }
    }
}
