import QtQuick
import Zoderi.Looks
import Zoderi.LoginView as App

Item {
    id: root
    required property App.SSOLoginWebView view
    implicitWidth: 320
    implicitHeight: card.height + 24

    LoginCard {
        id: card
        height: 320
        hasFooter: false
        onCloseClicked: root.view.click(4)
        App.Face { anchors { fill: parent; margins: 6 } of: root.view.webivew }
        CustomActivityIndicatorView { anchors.centerIn: parent; running: root.view.isIndicatorTurning }
    }
}
