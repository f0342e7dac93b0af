import QtQuick
import Zoderi.Unused as App

Rectangle {
    id: root
    required property App.PhoneTabTableViewController view
    color: App.Colors.page
    clip: true

    Rectangle {
        id: tabs
        y: 41; width: parent.width; height: 39
        App.Face { anchors.fill: parent; of: root.view.tabView }
    }
    Item {
        anchors { left: parent.left; right: parent.right; top: tabs.bottom; bottom: parent.bottom }
        App.Face {
            x: -root.view.offsetRadio * width
            width: parent.width; height: parent.height
            of: root.view.shownPage
            Behavior on x { enabled: !drag.active; NumberAnimation { duration: 200; easing.type: Easing.OutQuad } }
        }
        DragHandler {
            id: drag
            property real told                          // of the way that the finger has gone
            target: null
            yAxis.enabled: false
            onActiveChanged: { told = 0; if (!active) root.view.setOffsetRadio(0) }
            onActiveTranslationChanged: {
                if (!active)
                    return
                root.view.setOffsetRadio(root.view.offsetRadio - (activeTranslation.x - told) / root.width)
                told = activeTranslation.x
            }
        }
    }
}
