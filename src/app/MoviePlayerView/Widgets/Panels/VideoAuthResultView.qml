pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.VideoAuthResultView view
    gradient: Gradient {
        GradientStop { position: 0; color: "#2b2722" }
        GradientStop { position: 1; color: "#100f0d" }
    }
    MouseArea { anchors.fill: parent }                  // a panel that covers something keeps its taps

    component Words: Text {
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(implicitWidth, root.width - 32)
        visible: text !== ""
        horizontalAlignment: Text.AlignHCenter
        textFormat: Text.StyledText
        wrapMode: Text.Wrap
        maximumLineCount: 2
        elide: Text.ElideRight
        color: "white"
    }
    component Choice: TextButton {
        id: choice
        required property App.VideoAuthenResultButton button
        visible: button
        text: button ? button.title : ""
        width: Math.max(125, implicitContentWidth + 24); height: 32
        font.pixelSize: 14
        onClicked: root.view.click(button)
        background: Rectangle {
            radius: 16
            color: choice.filled ? (choice.pressed ? Qt.darker(App.Colors.gold, 1.15) : App.Colors.gold) : "transparent"
            border { width: choice.filled ? 0 : 1; color: App.Colors.faint }
        }
    }

    Column {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 14                // the bar at the top stays in view
        width: parent.width
        spacing: root.height < 200 ? 7 : 10
        Words { text: root.view.authResultLabel; font.pixelSize: 15 }
        Words { text: root.view.additionalInfoLabel; font.pixelSize: 12 }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.view.authButtonLeft
            spacing: 16
            topPadding: 2
            Choice { objectName: "authButtonLeft"; button: root.view.authButtonLeft; filled: true }
            Choice { objectName: "authButtonRight"; button: root.view.authButtonRight; color: App.Colors.faint }
        }
        T.AbstractButton {
            objectName: "authButtonBottom"
            focusPolicy: Qt.TabFocus
            anchors.horizontalCenter: parent.horizontalCenter
            visible: root.view.authButtonBottom
            width: link.width; height: 28
            opacity: pressed ? 0.6 : 1
            onClicked: root.view.click(root.view.authButtonBottom)
            Row {
                id: link
                anchors.verticalCenter: parent.verticalCenter
                spacing: 4
                Text { text: root.view.authButtonBottom ? root.view.authButtonBottom.title : ""; textFormat: Text.StyledText; font.pixelSize: 12 }
                Icon { anchors.verticalCenter: parent.verticalCenter; width: 12; height: 12; name: "adpay_viparrow" }
            }
        }
    }
}
