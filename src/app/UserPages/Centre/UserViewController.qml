pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.UserViewController view
    color: App.Colors.page

    UserTopView { id: top; width: root.width; view: root.view.topView }
    UserCorrelativeView {
        id: shortcuts
        y: top.height
        width: root.width
        onPlayRecordClicked: root.view.playRecordBtnAction()
        onCollectClicked: root.view.favoriteBtnAction()
        onCommentClicked: root.view.commentBtnAction()
        onVipClicked: root.view.vipBtnAction()
    }
    PhoneTable {
        // It reaches under the tab bar, so its rows stay where they are when that goes and comes.
        y: shortcuts.y + shortcuts.height
        width: root.width; height: (root.Window.contentItem?.height ?? 0) - 44 - y
        view: root.view
        model: root.view.rows
        bottomInset: 59
        // A list lets its header grow upwards, out of sight.
        property real lastOrigin: 0
        list.onOriginYChanged: {
            if (!list.moving && list.contentY <= lastOrigin + 1)
                list.contentY = list.originY
            lastOrigin = list.originY
        }
        delegate: UserItemCell {
            required property int index
            width: root.width
            onClicked: root.view.didSelectRow(index)
        }
    }
}
