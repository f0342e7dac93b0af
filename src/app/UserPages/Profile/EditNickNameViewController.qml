import QtQuick
import Zoderi.Looks
import Zoderi.UserPages as App

Rectangle {
    id: root
    required property App.EditNickNameViewController view
    color: App.Colors.page
    FormRow { x: 15; y: 20; width: root.width - 30; radius: 3; color: "white"; field: root.view.nickNameField }
    Text { x: 25; y: 74; text: "昵称长度为4-20位字符"; color: App.Colors.grey; font.pixelSize: 12 }
}
