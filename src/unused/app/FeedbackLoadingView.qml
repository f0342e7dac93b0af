import QtQuick
import Zoderi.Looks
import Zoderi.Unused as App

MouseArea {
    required property App.FeedbackLoadingView view
    Rectangle { anchors.fill: parent; color: "grey"; opacity: 0.3 }
    LoadingAnimateView { anchors.centerIn: parent; width: 15; height: 15; running: true }
}
