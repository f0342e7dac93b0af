import QtQuick
import Zoderi.Looks

SearchResultCell {
    id: root
    Row {
        x: 10; y: 164
        spacing: 6
        visible: root.view.videoButtons.length > 0
        SearchVideoButton {
            objectName: "searchIssue"
            width: root.width - 80
            text: root.view.videoButtons[0]?.name ?? ""
            onClicked: root.view.buttonAction(0)
        }
        SearchVideoButton { objectName: "searchAll"; width: 54; text: "全部"; onClicked: root.view.allButtonAction() }
    }
}
