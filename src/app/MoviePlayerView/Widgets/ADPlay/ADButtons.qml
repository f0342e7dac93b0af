import QtQuick
import QtQuick.Templates as T
import Zoderi.PlayerWidgets as App
import Zoderi.Looks

// What portrait and full screen have in common over an ad.
Item {
    id: root
    required property App.BaseADControlView controls
    property real fontSize: 12
    property real rightOfDetails: 0
    signal back()

    IconButton {
        objectName: "adBack"
        x: 1.5; y: 1.5; width: 54; height: 54
        name: "backbg-icon"; iconSize: 27
        onClicked: root.back()
    }
    T.AbstractButton {
        id: vipButton
        objectName: "adVIP"
        visible: !root.controls.isButtonHidden
        x: root.width - width - 15; y: 15; width: 76; height: 27
        background: Rectangle {
            radius: height / 2
            color: vipButton.pressed ? "#a0000000" : "#60000000"
            border { width: 1; color: App.Colors.gold }
        }
        contentItem: Text {
            text: "会员免广告"
            color: "white"
            font.pixelSize: 12
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
        onClicked: root.controls.vipSkipButtonAction()
    }
    App.Face {
        id: volumeButton
        visible: !root.controls.isButtonHidden
        x: vipButton.x - 52.5; y: 1.5; width: 54; height: 54
        of: root.controls.volumeButton
    }
    // Most of the picture leads to the details.
    T.AbstractButton {
        objectName: "adDetail"
        visible: !root.controls.isButtonHidden
        enabled: root.controls.hasAdDetail
        anchors { fill: parent; leftMargin: 15; topMargin: 55.5; bottomMargin: 15; rightMargin: root.rightOfDetails }
        onClicked: root.controls.showAdDetail()
        contentItem: Item {
            Row {
                anchors { left: parent.left; bottom: parent.bottom }
                spacing: 5
                Icon {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 14; height: 14
                    name: "infotips-play-icon"
                }
                Text {
                    text: root.controls.surplusButton
                    color: "white"
                    style: Text.Raised; styleColor: "#33000000"
                    font.pixelSize: root.fontSize
                }
            }
        }
    }
}
