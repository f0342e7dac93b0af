import QtQuick
import Zoderi.PlayerWidgets as App

// What a SlideChoiceView's looks stand in.
Item {
    id: root
    required property App.SlideChoiceView sheet
    property Item behind: null                          // shows through the panel, blurred; as large as this
    default property alias content: panel.data
    property real panelWidth: width
    property real panelHeight: 105
    readonly property bool fromRight: sheet.direction === App.SlideChoiceView.FromRight

    property real come: 0
    Component.onCompleted: come = Qt.binding(() => sheet.isIn ? 1 : 0)
    Behavior on come { NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
    opacity: come

    Rectangle {
        anchors.fill: parent
        color: Qt.rgba(0, 0, 0, root.sheet.dimBlank)
        MouseArea {
            anchors.fill: parent
            onClicked: if (root.sheet.shouldHandleReturn) root.sheet.slideAway()
            onWheel: {}
        }
    }
    Item {
        id: panel
        width: root.panelWidth; height: root.panelHeight
        x: root.fromRight ? root.width - width * root.come : 0
        y: root.fromRight ? 0 : root.height - height * root.come
        BlurView {
            id: blur
            anchors.fill: parent
            source: root.behind
            area: Qt.rect(panel.x, panel.y, panel.width, panel.height)
        }
        Rectangle {
            anchors.fill: parent
            color: blur.isBlurred ? "#a8101214" : "#e01c1c1e"
        }
        MouseArea { anchors.fill: parent; onWheel: {} }
    }
}
