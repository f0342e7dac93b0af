import QtQuick
import Zoderi.UIHelpper as App
import Zoderi.Looks

Rectangle {
    id: root
    required property var views
    required property string picture
    color: App.Colors.page
    Column {
        width: parent.width
        spacing: 12
        App.Face { width: parent.width; height: 44; of: root.views.bar }
        App.Face { width: parent.width; height: 44; of: root.views.textBar }
        App.Face { width: parent.width; height: 40; of: root.views.segments }
        App.Face { width: parent.width; height: 39; of: root.views.tabs }
        Rectangle {
            width: parent.width; height: 24; color: "#555555"
            App.Face { anchors { fill: parent; margins: 8 } of: root.views.dots }
        }
        Row {
            x: 16; spacing: 16
            App.Face { width: 70; height: 44; of: root.views.like }
            App.Face { width: 70; height: 44; of: root.views.liked }
            BreathLoadingView { anchors.verticalCenter: parent.verticalCenter }
            LoadingAnimateView { running: true; anchors.verticalCenter: parent.verticalCenter }
            CustomActivityIndicatorView { running: true; anchors.verticalCenter: parent.verticalCenter }
        }
        Row {
            x: 16; spacing: 12
            TextButton { text: "开通会员"; filled: true }
            TextButton { text: "重试"; outlined: true }
            TextButton { text: "取消"; color: App.Colors.grey }
            IconButton { name: "down-icon-nor"; text: "缓存"; under: true }
        }
        Row {
            x: 16; spacing: 10
            WebImage { width: 96; height: 54; radius: 3; url: root.picture }
            WebImage { width: 54; height: 54; radius: 27; url: root.picture }
            WebImage { width: 96; height: 54; placeholder: "favorite_default" }
            WebImage { width: 54; height: 54; url: root.picture; blur: 8 }
        }
        NoDataView { width: parent.width; height: 200; image: "no-cache-icon"; tips: "WiFi下离线缓存视频，无网络时也能观看" }
    }
}
