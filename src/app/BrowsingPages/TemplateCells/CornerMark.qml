import QtQuick
import Zoderi.Looks

// A small mark in a picture's corner, when there is one.
WebImage {
    width: 30; height: 15
    visible: url !== ""
    background: "transparent"
    fits: true
}
