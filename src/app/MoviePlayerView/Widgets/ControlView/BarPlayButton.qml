import QtQuick
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

// Plays and pauses, in the lower bar: an ad may lie over the middle of the picture.
IconButton {
    required property App.BaseControlView controls
    objectName: "barPlayButton"
    anchors.verticalCenter: parent.verticalCenter
    name: controls.isPlaying ? "pause-butt" : "play-butt"
    enabled: controls.isPlayButtonEnabled
    onClicked: controls.clickPlay()
}
