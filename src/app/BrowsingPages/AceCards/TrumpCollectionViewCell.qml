import QtQuick
import Zoderi.BrowsingPages as App

// One card in a place as large as the page, with the margins that suit the phone.
Item {
    id: root
    required property App.TrumpCardView card
    property alias pool: face.pool
    readonly property real screenHeight: height + 50
    readonly property real margin: screenHeight <= 480 ? 48 : screenHeight >= 667 ? 24 : 30
    App.Face {
        id: face
        anchors { fill: parent; leftMargin: root.margin; rightMargin: root.margin; topMargin: 70; bottomMargin: 28 }
        of: root.card
    }
}
