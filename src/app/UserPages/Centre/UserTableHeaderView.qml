pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Item {
    id: root
    required property App.UserTableHeaderView view
    implicitHeight: items.count > 0 ? 50 + items.count * 68 : 115
    clip: true
    Behavior on implicitHeight { NumberAnimation { duration: 250; easing.type: Easing.InOutQuad } }

    Rectangle { y: 10; width: root.width; height: root.height - 10 }
    UserRow {
        id: recent
        objectName: "topBtn"
        text: "最近观看"
        y: 10; width: root.width; height: 40
        lineInset: 15
        onClicked: root.view.topBtnClicked()
        Text { x: 15; anchors.verticalCenter: parent.verticalCenter; text: recent.text; color: App.Colors.ink; font.pixelSize: 15 }
        Icon { x: root.width - 29; y: 13; width: 14; height: 14; name: "seemore-icon" }
    }
    Text {
        y: 50; width: root.width; height: 65
        visible: items.count === 0 && root.view.isKnown
        text: "暂无播放记录"
        color: App.Colors.grey
        font.pixelSize: 14
        horizontalAlignment: Text.AlignHCenter
        verticalAlignment: Text.AlignVCenter
    }
    Repeater {
        id: items
        model: root.view.items
        UserTableHeaderItemView {
            required property int index
            y: 50 + index * height
            width: root.width
            isLast: index === items.count - 1
            onClicked: root.view.itemBtnClicked(row.videoId)
        }
    }
}
