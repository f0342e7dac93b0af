import QtQuick
import Zoderi.LaunchScreen as App
import Zoderi.Looks

// The blurred pictures are made beforehand, away from the main thread, so that the fade has every frame.
Item {
    id: root
    required property App.LaunchViewController view
    objectName: "launchScreen"
    opacity: view.isLeaving ? 0 : 1
    Behavior on opacity { NumberAnimation { duration: 1000; easing.type: Easing.OutQuad } }

    MouseArea { anchors.fill: parent; onWheel: wheel => wheel.accepted = true }
    Item {
        anchors.fill: parent
        scale: root.view.isLeaving ? 1.1 : 1
        Behavior on scale { NumberAnimation { duration: 1000; easing.type: Easing.OutQuad } }

        Icon {
            anchors.fill: parent
            name: root.view.launchPicture
            fillMode: Image.PreserveAspectCrop
            visible: !ad.isLoaded && !blurredOwn.visible
        }
        Image {
            id: blurredOwn
            anchors.fill: parent
            asynchronous: true
            source: root.view.launchPicture && width > 0 && height > 0 ? "image://icon/blurred/" + root.view.launchPicture : ""
            sourceSize { width: blurredOwn.width; height: blurredOwn.height }
            fillMode: Image.PreserveAspectCrop
            visible: root.view.isBlurred && status === Image.Ready && !ad.isLoaded
        }
        WebImage {
            id: ad
            anchors.fill: parent
            url: root.view.launchImageView
            background: "transparent"
            fades: false
            visible: !blurredAd.visible
        }
        WebImage {
            id: blurredAd
            anchors.fill: parent
            url: root.view.launchImageView
            blur: 6
            fades: false
            visible: root.view.isBlurred && isLoaded
        }
    }
    LaunchAdButton {
        objectName: "launchSkip"
        x: parent.width - 95; y: 20; width: 80
        text: "跳过广告"
        visible: root.view.hasSkipButton && ad.isLoaded
        onClicked: root.view.skipButtonClick()
    }
    LaunchAdButton {
        objectName: "launchDetail"
        x: parent.width - 110; y: parent.height - 50; width: 95
        text: "查看详情  >"
        visible: root.view.hasDetailButton && ad.isLoaded
        onClicked: root.view.detailButtonClick()
    }
}
