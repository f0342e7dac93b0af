import QtQuick
import Zoderi.Looks
import Zoderi.NewSearchViewController as App

Item {
    id: root
    required property App.SearchBar view
    Rectangle {
        anchors { left: parent.left; right: cancel.left; verticalCenter: parent.verticalCenter }
        height: 30
        radius: 5
        Icon { x: 8; anchors.verticalCenter: parent.verticalCenter; width: 16; height: 16; name: "search-icon"; color: App.Colors.grey }
        TextInputField { objectName: "searchField"; anchors.fill: parent; view: root.view.field; leftPadding: 30; rightPadding: 8; font.pixelSize: 14 }
    }
    TextButton {
        id: cancel
        objectName: "searchCancel"
        x: parent.width - (root.view.showsCancelButton ? width - 8 : 0)
        visible: x < parent.width
        focusPolicy: Qt.TabFocus
        activeFocusOnTab: root.view.field.text !== ""      // or it leaves as the focus comes
        color: "white"
        font.pixelSize: 15
        text: "取消"
        onClicked: root.view.cancelButtonClicked()
        Behavior on x { enabled: root.width > 0; NumberAnimation { duration: 200 } }
    }
}
