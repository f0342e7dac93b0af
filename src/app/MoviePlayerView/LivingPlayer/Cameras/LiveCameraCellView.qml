import QtQuick
import QtQuick.Templates as T
import Zoderi.Looks
import Zoderi.LivingPlayer as App

T.AbstractButton {
    id: root
    required property App.LiveCameraCellView view
    objectName: "camera " + view.titleLabel
    focusPolicy: Qt.TabFocus
    opacity: pressed || finger.pressed ? 0.7 : 1
    onClicked: view.onCameraSelection()                 // by a key
    MouseArea { id: finger; anchors.fill: parent; onReleased: root.view.onCameraSelection() }       // wherever it is lifted

    WebImage { id: snapshot; width: parent.width; height: 62; background: "#1a1a1a"; url: root.view.imageView }
    Rectangle {
        objectName: "liveMark"
        anchors.fill: snapshot
        visible: root.view.isLiving
        color: "#73000000"
        border { width: 1; color: App.Colors.accent }
        Icon { anchors.centerIn: parent; width: 26; height: 26; name: "livevideo-icon" }
    }
    Line { y: 65; text: root.view.titleLabel; color: "white" }
    Line { y: 83; text: root.view.descLabel; color: App.Colors.grey }
    Rectangle {
        width: viewers.implicitWidth + 8; height: 14
        visible: viewers.text !== ""
        color: "#cc000000"
        Text { id: viewers; anchors.centerIn: parent; text: root.view.onlineLabel; color: "#bbbbbb"; font.pixelSize: 10 }
    }
    WebImage { x: parent.width - width; width: 18; height: 18; background: "transparent"; url: root.view.vipImageView }

    component Line: Text {
        width: parent.width
        elide: Text.ElideRight
        font.pixelSize: 12
    }
}
