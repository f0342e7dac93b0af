import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// A download as the older lists show it: its size under its title, and a thin bar while it runs.
OfflineCellFrame {
    id: root
    property bool isCompact: false
    property bool hasFirstLine: false
    height: 75
    tick: "ChoiceOrange"

    Rectangle { width: parent.width; height: 1; color: App.Colors.line; visible: root.hasFirstLine }
    WebImage { id: imageButton; x: 10; y: 9; width: 100; height: 56; radius: 2; url: root.cell.cover }
    OfflineStoreStateMaskView {
        anchors.fill: imageButton
        radius: 2
        visible: currentState !== 0
        currentState: root.cell.maskState
        isAnimating: !root.isPooled
    }
    Text {
        id: titleLabel
        anchors { left: imageButton.right; right: parent.right; margins: 12 }
        y: root.isCompact ? 7 : lineCount > 1 ? 9 : 17
        text: root.cell.olderTitleLabel
        color: App.Colors.ink
        font.pixelSize: 14
        lineHeight: 18; lineHeightMode: Text.FixedHeight
        wrapMode: Text.Wrap
        maximumLineCount: 2
        elide: Text.ElideRight
    }
    Text {
        id: sizeLabel
        objectName: "size " + root.cell.key
        x: titleLabel.x
        y: titleLabel.lineCount > 1 ? titleLabel.y + titleLabel.height : root.isCompact ? 28 : 40
        text: root.cell.sizeLabel
        color: root.cell.isSizeLabelRed ? "red" : App.Colors.grey
        font.pixelSize: 11
    }
    Icon {
        anchors { left: sizeLabel.right; leftMargin: 5; verticalCenter: sizeLabel.verticalCenter }
        width: 14; height: 14
        visible: !root.cell.isUnfinished
        name: "complete-icon"
    }
    Rectangle {
        anchors { left: titleLabel.left; right: titleLabel.right; bottom: imageButton.bottom }
        height: 2; radius: 1
        color: App.Colors.line
        visible: root.cell.maskState === 3
        Rectangle {
            property real progress: root.cell.progress
            Behavior on progress { enabled: !root.isPooled; NumberAnimation { duration: 100; easing.type: Easing.OutQuad } }
            width: parent.width * progress; height: 2; radius: 1
            color: App.Colors.accent
        }
    }
}
