pragma ComponentBehavior: Bound
import QtQuick
import Zoderi.Looks
import Zoderi.UIHelpper as App

// The four shortcuts of the user centre.
Row {
    id: root
    signal playRecordClicked()
    signal collectClicked()
    signal commentClicked()
    signal vipClicked()
    height: 68

    component Shortcut: UserRow {
        id: shortcut
        property alias name: picture.name
        property alias iconColor: picture.color
        width: root.width / 4; height: root.height
        Icon { id: picture; anchors.horizontalCenter: parent.horizontalCenter; y: 11; width: 26; height: 26; color: App.Colors.accent }
        Text { anchors.horizontalCenter: parent.horizontalCenter; y: 41; text: shortcut.text; color: App.Colors.ink; font.pixelSize: 12 }
    }
    Shortcut { objectName: "playRecordBtn"; text: "播放记录"; name: "user-history-icon"; onClicked: root.playRecordClicked() }
    Shortcut { objectName: "collectBtn"; text: "我的收藏"; name: "souchang-icon-nor"; onClicked: root.collectClicked() }
    Shortcut { objectName: "commentBtn"; text: "我的评论"; name: "user-comment-icon"; onClicked: root.commentClicked() }
    Shortcut { objectName: "vipBtn"; text: "会员中心"; name: "VIP-icon"; iconColor: App.Colors.gold; onClicked: root.vipClicked() }
}
