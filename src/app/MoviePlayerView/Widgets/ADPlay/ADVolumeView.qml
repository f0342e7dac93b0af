import Zoderi.PlayerWidgets as App
import Zoderi.Looks

IconButton {
    id: root
    required property App.ADVolumeView view
    objectName: "adVolume"
    name: view.isSoundOff ? "ad-voice-close" : "ad-voice-nor"
    onClicked: view.clickButton()
}
