import QtQuick

// A separator on the member's pages.
Rectangle {
    width: parent.width
    height: 0.5
    antialiasing: true
    color: "#e9e9ed"
}
