import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Item {
    id: root
    required property App.MyOrderViewController view
    MemberListPage { anchors.fill: parent; view: root.view }
    NoDataView { anchors.fill: parent; visible: root.view.isNoOrderImageShown; image: "no-order-icon"; tips: root.view.noOrderTips }
}
