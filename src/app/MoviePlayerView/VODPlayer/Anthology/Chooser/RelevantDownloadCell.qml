pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A row of the chooser with what has become of its download.
RelevantRow {
    id: root
    required property int status                // possible, downloading, finished, waiting, failed, forbidden
    required property real progress             // below 0: unknown
    isDimmed: status >= 5
    isDescribed: Number(episode.rootId) !== 1
    rightPadding: 60

    Icon {
        id: statusIcon
        x: root.width - 42
        y: percentLabel.visible ? 11 : (root.height - height) / 2
        name: ["choice-iconD1", "cache-process-icon", "cache-finish-icon", "cache-waiting-icon", "download-erro"][root.status]
              ?? "download_forbidden"
        Repeater {                              // only the row that runs pays for a canvas
            model: root.status === 1 ? 1 : 0
            CircleProgressView { x: 1; y: 1; width: 22; height: 22; progress: Math.max(root.progress, 0) }
        }
    }
    Text {
        id: percentLabel
        objectName: "status " + root.episode.videoId
        anchors { horizontalCenter: statusIcon.horizontalCenter; verticalCenter: statusIcon.bottom; verticalCenterOffset: 7 }
        visible: root.status >= 1 && root.status <= 4
        text: root.status === 1 ? (root.progress < 0 ? "" : (root.progress * 100).toFixed(0) + "%")
                                : ["", "", "已缓存", "等待", "失败"][root.status] ?? ""
        color: root.status === 2 ? "#3a96eb" : root.status === 4 ? "#f92502" : App.Colors.grey
        font.pixelSize: 9
    }
}
