import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

WebImage {
    required property App.IAPHeaderView view
    implicitHeight: Math.floor(140 * width / 320)
    url: view.pic
    placeholder: "light-gray-placeholder"
}
