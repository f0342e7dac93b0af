pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.BrowsingPages as App
import Zoderi.Looks

Rectangle {
    id: root
    required property App.TrumpBackgroundView view
    color: "#f4f5f9"

    component Blurred: WebImage {
        id: picture
        required property bool isFront
        readonly property bool isDue: isLoaded && url === root.view.imgUrlString
        anchors.fill: parent
        z: isFront ? 1 : 0
        blur: 18
        fades: false
        background: "transparent"
        onIsDueChanged: if (isDue) root.view.pictureIsBlurred(url)
        onIsFrontChanged: isFront ? fade.restart() : fade.complete()
        NumberAnimation { id: fade; target: picture; property: "opacity"; from: 0; to: 1; duration: 1000 }
    }
    Blurred { url: root.view.backgroundImg; isFront: root.view.isExchanged }
    Blurred { url: root.view.foregroundImg; isFront: !root.view.isExchanged }
    Rectangle { anchors.fill: parent; z: 2; color: "#4d000000" }
}
