import QtQuick
import QtMultimedia
import Zoderi.OrvoPlayer as App

Item {
    id: root
    required property App.KXVideoPlayerLayerView view
    VideoOutput {
        id: output
        anchors.fill: parent
        onContentRectChanged: root.view.setVideoRect(contentRect)
        Component.onCompleted: root.view.setVideoSink(videoSink)
    }
}
