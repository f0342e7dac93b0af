import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.ErrorTipsView view
    color: "black"
    MouseArea { anchors.fill: parent }                  // a panel that covers something keeps its taps

    TapArea {
        objectName: "retryArea"
        anchors.fill: content
        visible: root.view.canRetry
        onClicked: root.view.onErrorAction(App.ErrorTipsView.Retry)
    }
    Column {
        id: content
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 12                // the bar at the top stays in view
        spacing: 12
        Icon { anchors.horizontalCenter: parent.horizontalCenter; width: 44; height: 44; name: root.view.imageName }
        Text {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(implicitWidth, root.width - 32)
            horizontalAlignment: Text.AlignHCenter
            text: root.view.message
            wrapMode: Text.Wrap
            maximumLineCount: 2
            elide: Text.ElideRight
            color: "white"
            font.pixelSize: 13
        }
        TextButton {
            objectName: "feedbackButton"
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.view.canComment
            height: 30
            outlined: true
            color: "#b3ffffff"
            font.pixelSize: 12
            text: "反馈问题"
            onClicked: root.view.onErrorAction(App.ErrorTipsView.Feedback)
        }
    }
}
