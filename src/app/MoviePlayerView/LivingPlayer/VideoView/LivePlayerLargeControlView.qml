import QtQuick
import Zoderi.Looks
import Zoderi.LivingPlayer as App

LiveFullScreenLayer {
    id: root
    required property App.LivePlayerLargeControlView view
    controls: view
    bottomButtons: PillButton {
        objectName: "cameraButton"
        visible: text !== ""
        text: root.view.cameraBtn
        onClicked: root.view.clickCameraButton()
    }
    LiveBadges { y: root.view.isControlHide ? 15 : 50; viewers: root.view.totalOnLineLabel; countdown: root.view.countdownLabel }
}
