import QtQuick
import Zoderi.Looks
import Zoderi.MainView as App

Rectangle {
    id: root
    required property App.StoreProductViewController view
    NoDataView { anchors.fill: parent; image: "no-page-icon"; tips: root.view.detail }
}
