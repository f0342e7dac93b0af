import QtQuick
import Zoderi.BrowsingPages as App

Item {
    id: root
    required property App.TitleNoLineCell view
    SectionTitle { y: 6; width: parent.width; height: parent.height - y; view: root.view }
}
