import QtQuick
import Zoderi.Unused as App

Rectangle {
    required property App.DebugBorders view
    color: "transparent"
    border { width: 1; color: "red" }
}
