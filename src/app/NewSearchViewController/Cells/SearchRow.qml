import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

// A white row that is tapped as a whole, where none of its buttons is.
Rectangle {
    id: root
    required property App.SearchBaseCell cell
    color: tap.pressed ? "#f4f5f9" : "white"
    TapArea { id: tap; objectName: "searchRow"; onClicked: root.cell.select() }
    Rectangle { x: 10; y: parent.height - 1; width: parent.width - x; height: 1; color: App.Colors.line }
}
