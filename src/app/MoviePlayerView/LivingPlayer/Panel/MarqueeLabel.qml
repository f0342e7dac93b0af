pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.LivingPlayer as App

Item {
    id: root
    required property App.MarqueeLabel view
    readonly property bool isTooLong: first.implicitWidth > width
    onIsTooLongChanged: view.setIsTooLong(isTooLong)
    Component.onCompleted: view.setIsTooLong(isTooLong)
    clip: true

    component Words: Text {
        text: root.view.shownText
        maximumLineCount: 1
        color: "white"
        font.pixelSize: root.view.fontSize
    }
    Row {
        id: band
        anchors.verticalCenter: parent.verticalCenter
        Words { id: first }
        Words { visible: root.isTooLong }
    }
    NumberAnimation {
        id: pass
        target: band; property: "x"
        from: 0; to: -first.width
        duration: root.view.timeInterval * 1000
        onStopped: band.x = 0
    }
    Connections {
        target: root.view
        function onScroll() { pass.restart() }
        function onShownTextChanged() { pass.stop() }
    }
}
