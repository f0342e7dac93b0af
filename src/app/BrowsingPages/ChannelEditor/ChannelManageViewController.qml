import QtQuick
import Zoderi.BrowsingPages as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.ChannelManageViewController view
    color: "#f4f5f9"
    clip: true

    component Heading: Row {                            // its first four characters stand out
        id: heading
        property string text
        x: 15; height: 14
        Text { anchors.verticalCenter: parent.verticalCenter; text: heading.text.slice(0, 4); color: App.Colors.ink; font.pixelSize: 12 }
        Text { anchors.verticalCenter: parent.verticalCenter; text: heading.text.slice(4); color: App.Colors.grey; font.pixelSize: 12 }
    }
    component Line: Rectangle { x: 15; width: parent.width; height: 1; color: "#dfe1e5" }

    ListWheel { flickable: channels }
    Flickable {
        id: channels
        objectName: "channels"
        anchors.fill: parent
        contentHeight: hidden.y + hidden.height + 20

        Heading { y: 15; text: root.view.showTitleLabel }
        Line { y: 40 }
        App.Face {
            id: shown
            x: 15; y: 40; z: root.view.showChannelView.isDragging ? 1 : 0
            width: root.width - 30; height: 100 * root.view.showChannelView.rows
            of: root.view.showChannelView
        }
        Heading {
            id: hiddenHeading
            y: shown.y + shown.height + 15
            text: "隐藏频道 (点击加入常用频道)"
            Behavior on y { enabled: !root.view.isMoving; NumberAnimation { duration: 500; easing.type: Easing.InOutQuad } }
        }
        Line { y: hiddenHeading.y + 24 }
        App.Face {
            id: hidden
            x: 15; y: hiddenHeading.y + 34
            width: root.width - 30; height: 100 * root.view.hiddenChannelView.rows
            of: root.view.hiddenChannelView
        }
    }
    Timer {                                             // the page follows an icon that is dragged to its edge
        readonly property App.ChannelDisplayView grid: root.view.showChannelView
        interval: 16; repeat: true
        running: grid.isDragging
        onTriggered: {
            const y = shown.y + grid.finger.y - channels.contentY
            const wanted = channels.contentY + (y < 40 ? -6 : y > channels.height - 40 ? 6 : 0)
            const step = Math.max(0, Math.min(wanted, channels.contentHeight - channels.height)) - channels.contentY
            if (step === 0)
                return
            channels.contentY += step
            grid.dragChanged(Qt.point(grid.finger.x, grid.finger.y + step))
        }
    }
}
