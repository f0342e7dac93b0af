pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

Rectangle {
    id: root
    required property App.RedirectViewController view

    App.Face { id: page; width: parent.width; height: toolBar.y; of: root.view.webView }
    Rectangle {
        anchors.fill: page
        visible: root.view.isImageViewShown
        color: App.Colors.page
        Icon {
            anchors { centerIn: parent; verticalCenterOffset: -80 }
            width: 110; height: 110
            name: "no-page-icon"
        }
    }
    CustomActivityIndicatorView { id: icon; anchors.centerIn: page; period: 0.8; running: root.view.isLoadingIconTurning }
    Text {
        anchors { top: icon.bottom; topMargin: 8; horizontalCenter: parent.horizontalCenter }
        visible: root.view.isLoadingLabelShown
        text: "正在加载…"
        color: App.Colors.faint
        font.pixelSize: 14
    }

    component Tool: IconButton {
        required property int tag
        objectName: "tool" + tag
        width: root.width / 3
        iconColor: pressed ? App.Colors.accent : root.view.hasDarkToolBar ? "white" : App.Colors.ink
        onClicked: root.view.toolBarAction(tag)
    }
    Rectangle {
        id: toolBar
        y: parent.height - height
        width: parent.width; height: 44
        color: root.view.hasDarkToolBar ? "#1f1f1f" : App.Colors.line
        Row {
            Tool { tag: 1; name: "WebViewBackButtonPress"; enabled: root.view.webView.canGoBack }
            Tool { tag: 2; name: "WebViewForwardButtonPress"; enabled: root.view.webView.canGoForward }
            Tool { tag: 3; name: "WebViewRefreshButtonPress" }
        }
    }
}
