import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TitleCell view

    Rectangle { x: 8; y: 9; width: parent.width - 16; height: 1; color: App.Colors.line }
    SectionTitle { y: 14; width: parent.width; height: parent.height - y; view: root.view }
}
