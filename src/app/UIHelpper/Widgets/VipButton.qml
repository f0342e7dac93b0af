import QtQuick
import Zoderi.Looks

// The member's banner at the top of a page.
WebImage {
    id: root
    signal clicked()
    implicitHeight: 55
    placeholder: "VipBanner"
    TapArea { onClicked: root.clicked() }
}
