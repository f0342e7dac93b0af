import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.UIHelpper as App

// An episode to download, as a row of a white card on a grey page.
T.AbstractButton {
    id: root
    enum Shape { NormalCell, FirstCell, LastCell, JustOnceCell }
    property int shape: AnthologyDownloadCell.NormalCell
    property int status: 0                      // 0 can be chosen, 1 is chosen, any other is there already
    property string time
    readonly property bool isAlone: shape === AnthologyDownloadCell.JustOnceCell
    implicitHeight: card.y + card.height
    enabled: status === 0 || status === 1

    Rectangle {
        id: card
        objectName: "card"
        x: 10; y: root.isAlone || root.shape === AnthologyDownloadCell.FirstCell ? 10 : 0
        width: root.width - 20; height: 50
        radius: root.isAlone ? 4 : 0
        Icon {
            id: statusIcon
            objectName: "statusIcon"
            x: 10
            anchors.verticalCenter: parent.verticalCenter
            name: ["choice-iconD1", "choice-iconD"][root.status] ?? "complete-icon"
        }
        Text {
            anchors { left: statusIcon.right; right: timeLable.left; margins: 10; verticalCenter: parent.verticalCenter }
            text: root.text
            color: App.Colors.ink
            font.pixelSize: 14
            elide: Text.ElideRight
        }
        Text {
            id: timeLable
            anchors { right: parent.right; rightMargin: 10; verticalCenter: parent.verticalCenter }
            text: root.time
            color: App.Colors.grey
            font.pixelSize: 12
        }
        Rectangle {
            objectName: "lineView"
            anchors.bottom: parent.bottom
            width: parent.width; height: 1
            visible: !root.isAlone && root.shape !== AnthologyDownloadCell.LastCell
            color: App.Colors.line
        }
    }
}
