import QtQuick

// A picture of the application by its name, crisp at any size; in one colour if asked.
Item {
    id: root
    property string name
    property color color: "transparent"
    property alias fillMode: picture.fillMode
    implicitWidth: 24
    implicitHeight: 24
    Image {
        id: picture
        anchors.fill: parent
        visible: root.name !== ""
        source: root.name === "" || !width || !height ? ""
              : "image://icon/" + root.name + (root.color.a ? "?" + root.color : "")
        sourceSize { width: picture.width; height: picture.height }
        fillMode: Image.PreserveAspectFit
    }
}
