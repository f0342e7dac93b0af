import QtQuick
import QtMultimedia
import Zoderi.OrvoPlayer as App

// The window stands still for a moment when a picture first gets its place, so an unused layer has none.
Loader {
    id: root
    required property App.KXVideoPlayerLayerView view
    active: view.isPrepared
    sourceComponent: VideoOutput {
        onContentRectChanged: root.view.setVideoRect(contentRect) // qmllint disable unqualified
        Component.onCompleted: root.view.setVideoSink(videoSink) // qmllint disable unqualified
    }
}
